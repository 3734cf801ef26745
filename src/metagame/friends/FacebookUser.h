// A user of Facebook as the game knows him: a friend, somebody who may become one, or a stranger.
#pragma once

#include "framework/services/FacebookProxy.h"
#include "framework/services/FacebookUsers.h"

struct FacebookUser : FacebookUsers::Friend {
    static constexpr std::string_view PIC_SIZE_LARGE = "large";
    static constexpr std::string_view PIC_SIZE_NORMAL = "normal";
    static constexpr std::string_view PIC_SIZE_SQUARE = "square";

    bool mInstalled = false; // he plays the game
    bool mInvited = false;   // in this run
    bool mRandom = false;    // a stranger, fetched by his id

    static FacebookUser fromObjAppUser(const Value& record) { return make(record, true); }
    // His id is good for an invitation only.
    static FacebookUser fromObjInvitable(const Value& record) { return make(record, false); }

    // By the characters' codes: capitals first.
    static bool Sort(const FacebookUser& a, const FacebookUser& b) { return a.name < b.name; }

private:
    static FacebookUser make(const Value& record, bool installed)
    {
        const std::string id = record["id"].text();
        return {{id, record["name"].text(), FacebookProxy::getImageUrl(id, PIC_SIZE_SQUARE)}, installed};
    }
};
