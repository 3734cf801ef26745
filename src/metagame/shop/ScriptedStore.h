// A store for makers, in place of a phone's: nobody pays, and each purchase ends as it is told to.
//
//     ./play --set SCRIPTED_STORE.OUTCOMES=late,paid        the first purchase, and all that follow
//
// It has a queue of its own on the disk, which outlives the game as that of a real store does, and speaks the form of
// the App Store on devices with iOS, else that of Google Play.
#pragma once

#include "base/Field.h"
#include "framework/services/StoreIAP.h"
#include "framework/shell/KSTimer.h"
#include "platform/LocalStorage.h"

class ScriptedStore : public StoreIAP {
public:
    // paid, twice, late, owned, unknown, no_order, malformed, cancelled, failed or silent. Restoring takes its turn,
    // too, and ends well unless it is failed or silent. Builds for players know none.
    static inline std::string OUTCOMES;

    ScriptedStore(LocalStorage& storage, const Clock& clock);

    bool isSupported() const override { return true; }
    void initialise(const std::string& key) override;
    void getProducts(const std::vector<std::string>& productIds) override;
    void makePurchase(const std::string& productId) override;
    void removePurchase(const std::string& productId, const std::string& receipt) override;
    void restore() override;

    HAS_FIELDS(ScriptedStore)

private:
    std::string nextOutcome();
    Value makePurchaseText(const std::string& productId, bool withOrderId);
    Value::List& queue() { return *mStore.get("QUEUE").list(); }
    void save();
    void reportWhatIsDue();
    void report(const Value& purchase);
    void later(std::string_view event, const std::string& text);

    LocalStore& mStore;
    const Clock& mClock;
    std::size_t mNumPurchases = 0;      // since the start
    std::vector<std::string> mReported; // the same
    bool mPolls = false;
};
