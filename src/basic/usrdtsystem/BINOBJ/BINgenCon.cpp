/*
 * Changes single generals in memory and puts their names together. The names are read from the
 * decoded records that BINStore shares, which complete has given a name where the row had none.
 */
#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"

#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"

namespace game {

using rt::Key;
using rt::Value;

void BINgenCon::setGen(const Key& genId, const Value& record)
{
    store().setNode(genId, record);
    // The decoded record would go on showing the old fields, so the next getObject has to decode
    // anew.
    rows().erase(genId);
}

bool BINgenCon::delGen(const Key& genId)
{
    rows().erase(genId);
    return store().delNode(genId);
}

std::string BINgenCon::getGenName(const Key& genId) { return textOrEmpty(getObject(genId)["name"]); }

std::string BINgenCon::getGenFullNameXMZ(const Key& genId)
{
    return withCourtesyName(getGenName(genId), getObject(genId));
}

std::string BINgenCon::getGenPieceName(const Key& genId)
{
    return getGenName(genId) + " " + ConLanguageBase::getLanguage("pinyin_suipian");
}

std::string BINgenCon::composedName(const Value& row) { return textOrEmpty(row["xing"]) + textOrEmpty(row["ming"]); }

std::string BINgenCon::withCourtesyName(const std::string& name, const Value& row)
{
    return row["zi"].truthy() ? rt::textOf(name, "（", row["zi"], "）") : name;
}

// Only the decoded record gets it: it may be longer than the store's field.
void BINgenCon::complete(const Value& row)
{
    // getGenName relies on this, since it reads nothing but the name.
    if (!row["name"].truthy()) row.set("name", composedName(row));
}

} // namespace game
