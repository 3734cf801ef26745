// Buys with money, through the store of this device.
#pragma once

#include "base/Singleton.h"
#include "metagame/shop/MBInAppPurchase.h"

class EcommerceService : public Object, public Singleton<EcommerceService> {
public:
    explicit EcommerceService(Ref<MBInAppPurchase> layer) : IPurchase(std::move(layer)) {}

    using OnComplete = KSInAppPurchase::OnComplete;
    void purchase(const std::string& itemId, OnComplete onComplete);
    void restorePurchases() { IPurchase->restorePurchases(); }

    const Ref<MBInAppPurchase> IPurchase;
};
