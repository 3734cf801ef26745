// Shows pages in the player's own browser. While it waits, it listens on this very device for what comes back: only
// with the right state, and only once.
#pragma once

#include "platform/HostDevice.h"
#include "platform/PlatformTimer.h"
#include "platform/WebView.h"

class BrowserView : public WebView {
public:
    // Some services send players to known addresses only. The page there sends them on to 127.0.0.1, at the port that
    // the state begins with.
    BrowserView(HostDevice& device, PlatformTimer& timer, std::string redirectAddress = {});
    ~BrowserView() override { dispose(); }
    void init() override;

    std::string redirectAddress() const override;
    std::string state() const override;
    bool load(const std::string& address) override;

protected:
    void onDispose() override;

private:
    struct Listener;
    void lookSoon();
    void look(); // whether it has come

    HostDevice& mDevice;
    PlatformTimer& mTimer;
    std::string mRedirectAddress;
    Ref<Listener> mListener; // none when there is no port
};
