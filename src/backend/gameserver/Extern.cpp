#include "backend/gameserver/Extern.h"

#include "backend/gameserver/BackendConstants.h"
#include "base/Json.h"
#include "base/Log.h"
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

void Extern::doPost(const std::string& name, int score, const std::string& url)
{
    ask({.address = url, .method = "POST", .body = writeJson(Value::Record{{"name", name}, {"score", score}})});
}

void Extern::ask(HttpRequest request)
{
    request.headers.add("Content-Type", BackendConstants::CONTENT_TYPE_JSON);
    const auto hear = [this](const HttpAnswer& answer) {
        trace("Extern: the score board says", answer.beginning(), answer.error);
        if (answer.document)
            mCallback(*answer.document);
    };
    mHttp.send(std::move(request), HttpClient::Answered(this, hear));
}
