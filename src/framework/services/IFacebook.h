// Facebook's Graph interface. As it stands every call fails.
#pragma once

#include "base/Replaceable.h"
#include "base/Value.h"

class IFacebook : public Object, public Replaceable<IFacebook> {
public:
    // The document as Facebook sent it (lists stand in its "data"), and what went wrong; one of them is none.
    using Answer = Callback<const Value&, const Value&>;
    static constexpr std::string_view TOKEN_REFUSED = "TOKEN_REFUSED"; // all else that goes wrong may be over soon

    struct Call {
        std::string path; // "me/friends"
        Value params = {};
        std::string method = "GET";
        bool withAccessToken = true;
    };
    virtual void api(const Call&, Answer answer) { fail(answer); }
    virtual void batchRequest(const std::vector<Call>&, Answer answer = {}) { fail(answer); } // a list of results
    virtual void deleteObject(const std::string& /*id*/, Answer answer = {}) { fail(answer); }

    // Long lists come in pages.
    virtual bool hasNext(const Value& /*result*/) const { return false; }
    virtual void nextPage(const Value& /*result*/, Answer answer) { fail(answer); }
    virtual bool hasPrevious(const Value& /*result*/) const { return false; }
    virtual void previousPage(const Value& /*result*/, Answer answer) { fail(answer); }

    // Where the portrait of a user is: "square", "normal" or "large". Empty when there is no way to it.
    virtual std::string getImageUrl(const std::string& /*id*/, std::string_view /*type*/ = "normal") const { return {}; }

private:
    static void fail(const Answer& answer) { answer({}, "No Connection"); }
};
