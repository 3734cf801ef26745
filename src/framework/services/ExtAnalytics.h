// The second analytics service, where the device has it.
#pragma once

#include "base/Replaceable.h"
#include "framework/services/NativeBinding.h"
#include "framework/services/SuperExtAnalytics.h"

// Puts the device's extension behind SuperExtAnalytics: the overrides pass their arguments on as a
// list, whose order is part of the agreement with the extension. Without an extension the calls
// have no effect, and awsGet() gives an empty text. init() has to run before the extension's
// messages can be heard.
class ExtAnalytics : public SuperExtAnalytics, public Replaceable<ExtAnalytics>, private NativeBinding {
public:
    explicit ExtAnalytics(Ref<NativeExtension> extension = {}) : NativeBinding(std::move(extension)) {}
    void init() override;

    void initialise(const Accounts& accounts, bool debug) override;
    void startSession(bool debug) override { call("startSession", {debug}); }
    void endSession() override { call("endSession"); }

    void setUid(const std::string& uid) override { call("setUid", {uid}); }
    void setGender(const std::string& gender) override;
    void addFacebook(const std::string& token) override { call("addFacebook", {token}); }
    void addGooglePlay(const std::string& token) override { call("addGooglePlay", {token}); }

    void logEvent(const std::string& name, const Value& parameters) override;
    void logMonetisationEvent(const Purchase& purchase) override;

    void awsSync(const std::string& datasetName) override { call("awsSync", {datasetName}); }
    std::string awsGet(const std::string& datasetName, const std::string& key) const override
    {
        // Empty also when the answer isn't a text, so a caller can't tell that from an entry that
        // is empty.
        return text("awsGet", {datasetName, key});
    }
    void awsPut(const std::string& datasetName, const std::string& key, const std::string& data) override
    {
        call("awsPut", {datasetName, key, data});
    }

    void setDebugPrint(bool print) override { mDebugPrint = print; }

private:
    void onStatus(const std::string& code, const std::string& level) const;

    // Governs the log alone, not what is sent. The debug arguments of initialise() and
    // startSession() go to the extension and don't change it.
    bool mDebugPrint = false;
};
