// The store of the device, where players pay with money. As it stands there is none: whatever is asked of it fails.
// It answers by events, each with a text of its own form. They may also come unasked, late and twice: what is paid
// stays in the store's queue, and is told again, until somebody removes it there.
#pragma once

#include "base/EventDispatcher.h"
#include "base/Replaceable.h"

class StoreIAP : public EventDispatcher, public Replaceable<StoreIAP> {
public:
    static constexpr std::string_view INITIALISED = "INITIALISED";
    static constexpr std::string_view PRODUCTS_RECEIVED = "PRODUCTS_RECEIVED";
    static constexpr std::string_view PRODUCTS_FAILED = "PRODUCTS_FAILED";
    static constexpr std::string_view PURCHASE_SUCCEEDED = "PURCHASE_SUCCEEDED";
    static constexpr std::string_view PURCHASE_FAILED = "PURCHASE_FAILED"; // RESULT_USER_CANCELED: by the player
    static constexpr std::string_view ITEM_RESTORED = "ITEM_RESTORED";
    static constexpr std::string_view RESTORE_COMPLETED = "RESTORE_COMPLETED";
    static constexpr std::string_view RESTORE_FAILED = "RESTORE_FAILED";

    virtual bool isSupported() const { return false; }

    virtual void initialise(const std::string& /*key*/) {}
    virtual void getProducts(const std::vector<std::string>& /*productIds*/) { fail(PRODUCTS_FAILED); }
    virtual void makePurchase(const std::string& /*productId*/) { fail(PURCHASE_FAILED); }
    virtual void removePurchase(const std::string& /*productId*/, const std::string& /*receipt*/) {}
    virtual void restore() { fail(RESTORE_FAILED); }

private:
    void fail(std::string_view event)
    {
        dispatchEventWith(event, false, "no InAppPurchase implemented for this device");
    }
};
