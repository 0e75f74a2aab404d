/*
 * Answers for attributes from one table kept until disposal, with fallbacks for names and keys.
 */
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"

#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"

namespace game {

using rt::Key;
using rt::Value;

Value ConGenStatusBase::STATUS_KEY_NAME_OBJ() const
{
    // Only a record counts as kept, so a lookup that finds none is tried again at the next call.
    if (!all_.isRecord()) all_ = ConPart{"basicPub", "general", "status"}();
    return all_;
}

void ConGenStatusBase::disposeFun()
{
    all_ = {};
    ConTable::disposeFun();
}

std::string ConGenStatusBase::getStatusName(const Key& stKey, int type) const
{
    const Value status = one(stKey);
    // Type 0 skips name_s, and an empty name_s falls back to name as well.
    return rt::toText((type ? status["name_s"] : Value()).orFalsy(status["name"].orElse("")));
}

std::string ConGenStatusBase::getStatusBnsName(const Key& stKey) const
{
    const Value status = one(stKey);
    if (!status.isRecord()) return {};
    if (!status["bnsName"].isNothing()) return rt::toText(status["bnsName"]);
    return getStatusName(stKey) + ConLanguageBase::getLanguage("genStatus_bnsScaleExt");
}

std::string ConGenStatusBase::keyOf(const Key& stKey, std::string_view field, std::string_view ending) const
{
    const Value status = one(stKey);
    // For "cmd" without a lmtKey of its own, getLmtKey gives "cmdLmt"; an unknown attribute gives
    // no key.
    return status.isRecord() ? rt::toText(status[field].orElse(rt::textOf(stKey.text(), ending))) : "";
}

} // namespace game
