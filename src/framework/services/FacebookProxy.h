// The way to Facebook: the log-in, and calls of the Graph interface.
#pragma once

#include "framework/services/IFBInteraction.h"
#include "framework/services/IFacebook.h"

// Gathers the calls to IFacebook and IFBInteraction in one place. It has no state: the instance is
// asked for at each call and not kept. The older ways to ask are rewritten as an IFacebook::Call
// and go through api(), so their answers have the same form as any other.
struct FacebookProxy {
    using Answer = IFacebook::Answer;

    static IFBInteraction& getInteraction() { return IFBInteraction::getInstance(); }

    static void api(const IFacebook::Call& call, Answer answer) { graph().api(call, answer); }
    static void batchRequest(const std::vector<IFacebook::Call>& calls, Answer answer = {})
    {
        graph().batchRequest(calls, answer);
    }
    static void deleteObject(const std::string& id, Answer answer = {}) { graph().deleteObject(id, answer); }
    static bool hasNext(const Value& result) { return graph().hasNext(result); }
    // Takes the whole document of the present page, as hasNext() does, and not just the rows in
    // its "data". Ask hasNext() first.
    static void nextPage(const Value& result, Answer answer) { graph().nextPage(result, answer); }
    static bool hasPrevious(const Value& result) { return graph().hasPrevious(result); }
    static void previousPage(const Value& result, Answer answer) { graph().previousPage(result, answer); }
    static std::string getImageUrl(const std::string& id, std::string_view type = "normal")
    {
        return graph().getImageUrl(id, type);
    }

    // A whole list, page by page. The end hears whether all of it has come.
    static void readAll(const IFacebook::Call& call, Callback<const Value::List&> onPage, Callback<bool> onEnd);

    // Older ways to ask.
    static void postData(const std::string& path, Answer answer, const Value& params = {})
    {
        api({.path = path, .params = params, .method = "POST"}, answer);
    }
    static void uploadVideo(const std::string& path, Answer answer = {}, const Value& params = {})
    {
        // An ordinary POST; the one difference from postData() is that the answer may be left out.
        postData(path, answer, params);
    }
    static void fqlQuery(const std::string& query, Answer answer = {})
    {
        // The query travels as the parameter "q" of a GET, and the access token goes along because
        // Call has it on by default.
        api({.path = "fql", .params = Value::Record{{"q", query}}}, answer);
    }
    // The record of queries is written as JSON and sent as the text of a single fqlQuery(), so
    // there is one answer for all of them.
    static void fqlMultiQuery(const Value& queries, Answer answer = {}); // by their names
    static void callRestAPI(const std::string& name, Answer answer = {}, const Value& values = {},
                            const std::string& method = "GET")
    {
        // The name "users.getInfo" gives the path "method/users.getInfo".
        api({.path = "method/" + name, .params = values, .method = method}, answer);
    }

    // The player's log-in.
    static void login(IFBInteraction::LoggedIn onReturn) { getInteraction().login(onReturn); }
    static void logout(Callback<> onReturn = {}) { getInteraction().logout(onReturn); }
    static void requestExtendedPermissions(Callback<bool> onAnswer, const std::vector<std::string>& permissions)
    {
        // The arguments change places: here the callback comes first, there the permissions do.
        getInteraction().checkPermissions(permissions, onAnswer);
    }

private:
    static IFacebook& graph() { return IFacebook::getInstance(); }
};
