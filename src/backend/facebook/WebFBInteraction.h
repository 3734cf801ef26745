// Logs the player in, and asks his friends, by pages in his own browser.
#pragma once

#include "backend/facebook/FacebookInteraction.h"
#include "backend/facebook/WebPanel.h"
#include "platform/HostDevice.h"
#include "platform/PlatformTimer.h"
#include "platform/WebView.h"

class WebFBInteraction : public FacebookInteraction {
public:
    WebFBInteraction(HttpClient& http, HostDevice& device, PlatformTimer& timer)
        : FacebookInteraction(http), mDevice(device), mTimer(timer)
    {
    }

    bool isPlayerAtLogin() const override { return mWebView && isLoginPending(); }
    bool closePage() override;

    HAS_FIELDS(WebFBInteraction)

protected:
    void askForLogin() override;
    void stopLogin() override;
    void showRequest(const Request& request) override;
    void showFeed(const Value& data) override;
    void askForPermissions(const std::vector<std::string>&) override { onPermissionsReturn(false); } // no page does
    void onDispose() override { cleanupWebView(); }

private:
    void makeWebView(Callback<const Value&> onReturn); // in place of an earlier one
    void cleanupWebView();
    void onLoginReturn(const Value& variables);
    // False when nobody can show it.
    bool showDialog(const std::string& name, Value parameters, Callback<const Value&> onReturn);

    HostDevice& mDevice;
    PlatformTimer& mTimer;
    Ref<WebView> mWebView;
    Ref<WebPanel> mPanel;
};
