// The way to Facebook: the log-in, and calls of the Graph interface.
#pragma once

#include "framework/services/IFBInteraction.h"
#include "framework/services/IFacebook.h"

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
    static void nextPage(const Value& result, Answer answer) { graph().nextPage(result, answer); }

private:
    static IFacebook& graph() { return IFacebook::getInstance(); }
};
