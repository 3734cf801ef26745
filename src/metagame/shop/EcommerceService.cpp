#include "metagame/shop/EcommerceService.h"

#include "framework/services/GameServer.h"

void EcommerceService::purchase(const std::string& itemId, OnComplete onComplete)
{
    IPurchase->purchase(itemId, [onComplete](bool success, const std::string& error) {
        if (success)
            GameServer::getInstance().getGameInfo();
        onComplete(success, error);
    });
}
