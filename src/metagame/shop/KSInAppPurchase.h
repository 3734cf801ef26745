// Purchases with money. The store keeps a purchase and reports it again and again until it is removed there, and it is
// removed only when the disk has its goods. So nothing has to be remembered here: whatever dies, the next report
// settles it, and a purchase that the save knows is not delivered twice.
#pragma once

#include "metagame/profile/DeliveredPurchases.h"

#include <functional>
#include <optional>
#include <utility>

// A paid purchase, as the store reports it.
struct PurchaseRecord {
    std::string id;     // the order id; the receipt's digest when the store gives none
    std::string itemId; // in the shop's table; empty when the product is unknown
    std::string productId;
    std::string orderTransactionId;
    std::string receipt;
    std::string appReceipt;  // of the App Store only
    std::string signature;   // of Google Play only
    std::string removalText; // tells the store which one to remove
};

enum class Verdict { Confirmed, Refused, NoAnswer };

class KSInAppPurchase {
public:
    static constexpr const char* CANCELED = "RESULT_USER_CANCELED";
    using OnComplete = std::function<void(bool success, const std::string& error)>;
    virtual ~KSInAppPurchase() = default;

    // The player presses "buy". He is answered once, by onTimeout at the latest. What is paid already is settled first,
    // and the store sells only when nothing of this item is open. An empty error opens no pop-up.
    void purchase(const std::string& itemId, OnComplete onComplete);
    void onTimeout();

    // The store's reports: asked for or not, at any time, as often as it likes.
    void onPurchaseSuccess(const PurchaseRecord& purchase);
    void onPurchaseError(const std::string& error);
    void onProductInfoReceived(const std::vector<PurchaseRecord>& openPurchases);

    void onVerified(const std::string& id, Verdict verdict);
    // Tries again with all that is open. Call it when the connection is back and with every game record that arrives.
    void settleOpen();

protected:
    // What the game does for it. None of these answers before it returns.
    virtual void makePurchase(const std::string& itemId) = 0;
    virtual void removePurchase(const PurchaseRecord& purchase) = 0;
    virtual void verifyPurchase(const PurchaseRecord& purchase) = 0; // onVerified answers
    virtual Goods getGoods(const std::string& itemId) const = 0;     // by the shop's table; none for an unknown item
    virtual bool isDelivered(const std::string& id) const = 0;
    virtual void deliver(const std::string& id, const DeliveredPurchase& purchase) = 0; // goods and entry, in memory
    virtual bool saveNow() = 0;
    // Late: no press waits, so tell him.
    virtual void onDelivered(const PurchaseRecord& purchase, const Goods& goods, bool isLate) = 0;

private:
    struct Open {
        PurchaseRecord record;
        Goods goods;          // once the shop's table has known the item
        bool refused = false; // since the last press
    };
    struct Press {
        std::string itemId;
        OnComplete onComplete;
        std::string purchaseId; // that it waits for; empty while the store sells
        bool hasAskedStore = false;
    };

    void settleOrPay();
    void keep(const PurchaseRecord& purchase);
    void settle(const std::string& id);
    void finish(const std::string& id);
    void answer(bool success, const std::string& error);
    bool isAwaited(const std::string& id) const { return mPress && mPress->purchaseId == id; }
    bool isStoreAwaited() const { return isAwaited(""); }

    std::map<std::string, Open> mOpen; // what the store has reported and still keeps
    std::optional<Press> mPress;
};
