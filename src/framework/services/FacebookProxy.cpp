/*
 * Reads a paged list to its end, and packs several queries into one. readAll() starts a Reading,
 * whose next() makes the answer for each request; take() hands over the rows and asks for the
 * following page.
 */
#include "framework/services/FacebookProxy.h"

#include "base/Json.h"

namespace {

constexpr int MOST_PAGES = 300; // more friends than anybody has

class Reading : public std::enable_shared_from_this<Reading> {
public:
    Reading(Callback<const Value::List&> onPage, Callback<bool> onEnd)
        : mOnPage(std::move(onPage)), mOnEnd(std::move(onEnd))
    {
    }
    FacebookProxy::Answer next()
    {
        // The answer holds the only lasting reference to the Reading, which therefore lives just
        // as long as a request is open.
        return [self = shared_from_this()](const Value& result, const Value&) { self->take(result); };
    }

private:
    void take(const Value& result)
    {
        const Value::List* rows = result["data"].list();
        if (!rows)
            return mOnEnd(false);
        mOnPage(*rows);
        if (!FacebookProxy::hasNext(result))
            return mOnEnd(true);
        // A list of exactly 300 pages has already ended with true above; one that goes on after
        // them ends with false, as incomplete.
        if (++mPages == MOST_PAGES)
            return mOnEnd(false);
        FacebookProxy::nextPage(result, next());
    }

    const Callback<const Value::List&> mOnPage;
    const Callback<bool> mOnEnd;
    int mPages = 0;
};

} // namespace

void FacebookProxy::readAll(const IFacebook::Call& call, Callback<const Value::List&> onPage, Callback<bool> onEnd)
{
    api(call, std::make_shared<Reading>(std::move(onPage), std::move(onEnd))->next());
}

void FacebookProxy::fqlMultiQuery(const Value& queries, Answer answer) { fqlQuery(writeJson(queries), answer); }
