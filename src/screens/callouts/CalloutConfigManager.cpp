/*
 * Writes a loaded document into the callout table. The document is a record of ids, each holding a
 * record of field names and values; setField() looks a name up in the class's field list and
 * writes through mWritten. What that object wrote before is taken back first, so documents replace
 * one another and don't pile up.
 */
#include "screens/callouts/CalloutConfigManager.h"

#include "base/Json.h"
#include "base/Log.h"
#include "configs/Config.h"
#include "screens/callouts/CalloutConfig.h"

namespace {

template <class... Parts>
void traceConfig(const Parts&... parts)
{
    if (Config::TRACE_CONFIG)
        trace(parts...);
}

void setField(Overrides& written, const Ref<CalloutDefinition>& callout, const std::string& name, const Value& value)
{
    // The old value is read before the write, as the log needs both. An unknown name gives no
    // field and ends in the second message.
    const Field* field = callout->classInfo().find(name);
    const Value old = field ? field->get(callout.get()) : Value();
    if (field && written.set(callout, *field, value) == Write::Done)
        traceConfig("changed", "CalloutDefinition." + name, "from", writeJson(old), "to",
                    writeJson(field->get(callout.get())));
    else
        traceConfig("couldn't set", "CalloutDefinition." + name, "to", writeJson(value));
}

} // namespace

CalloutConfigManager::CalloutConfigManager()
    : KSConfigManager(Config::CALLOUTS_CONFIG_NAME, Config::CALLOUTS_CONFIG_SAVE_NAME, Config::CALLOUTS_CONFIG_URL)
{
}

void CalloutConfigManager::setConfigUrl(const std::string& url)
{
    KSConfigManager::setConfigUrl(url);
    Config::CALLOUTS_CONFIG_URL = url;
}

void CalloutConfigManager::onConfigLoaded(const Value& data)
{
    // This comes before the check, so data that is no record still undoes the earlier changes.
    mWritten.takeBack();
    if (!data.record())
        return;
    for (const auto& [id, fields] : *data.record()) {
        const Ref<CalloutDefinition> callout = CalloutConfig::getDef(id);
        traceConfig("CalloutConfigManager:", id, callout ? "is a callout" : "is none");
        if (callout && fields.record())
            for (const auto& [name, value] : *fields.record())
                setField(mWritten, callout, name, value);
    }
}
