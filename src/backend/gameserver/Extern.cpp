#include "backend/gameserver/Extern.h"

#include "framework/services/FacebookUsers.h"
#include "framework/services/GameServer.h"
#include "framework/services/IFBInteraction.h"
#include "framework/shell/AppManager.h"

void Extern::init()
{
    for (Service* service :
         {static_cast<Service*>(&GameServer::getInstance()), static_cast<Service*>(&FacebookUsers::getInstance())})
        service->addEventListener(Service::LOGGED_IN, Listener(this, &Extern::checkLoggedIn));
}

void Extern::goOnline()
{
    FacebookUsers::getInstance().goOnline();
    GameServer::getInstance().goOnline();
}

void Extern::goOffline()
{
    GameServer::getInstance().goOffline();
    FacebookUsers::getInstance().goOffline();
}

bool Extern::isLoggedIn() const
{
    return GameServer::getInstance().isLoggedIn()
        && (!IFBInteraction::getInstance().isFacebookLogin() || FacebookUsers::getInstance().isLoggedIn());
}

void Extern::checkLoggedIn()
{
    if (isLoggedIn())
        AppManager::getInstance().dispatchEventWith(Events::EXTERN_INIT);
}
