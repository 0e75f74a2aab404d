/*
 * Turns the chosen fields into the record of a general. Each call of genObj assembles a full
 * record, compares it with the previous one and writes just the differences into the lasting
 * record, which general() then copies for a view.
 */
#include "sections/createcustgeneral/data/CreateGenData.h"

#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "runtime/value/Merge.h"

namespace game {

using rt::Value;

namespace {

Value emptyLists()
{
    const Value lists = rt::array();
    for (int i = 0; i < rules::kingSkillLists; ++i)
        lists.push(rt::array(std::vector<Value>(rules::skillSlots, "")));
    return lists;
}

// If a caller has set modelId and only xing differs since, just xing is written and his modelId
// stays. It is overwritten once the icon leads to another model. On the first call before is
// empty, so the fields are filled in.
void writeChanges(const Value& target, const Value& before, const Value& now)
{
    for (const auto& [field, value] : now.entries()) {
        if (field.text() == "cfg")
            writeChanges(target.ensure(field), before[field], value);
        else if (!rt::deepEquals(value, before[field]))
            target.set(field, rt::deepCopy(value));
    }
}

} // namespace

CreateGenData::CreateGenData()
{
    rolled.fill(ConCreateGen::instance().sumPointMin() / int(rolled.size()));
    // Passes the early return only because iconId is still empty.
    become(sex, roleType);
}

void CreateGenData::become(int newSex, int newRoleType)
{
    if (newSex == sex && newRoleType == roleType && !iconId.empty()) return;
    // Skill pools depend on the sex alone, so a change of calling keeps the skills.
    if (newSex != sex) skillList = skillLmtList = skillDtList = nullptr;
    sex = newSex;
    roleType = newRoleType;
    const auto& table = ConCreateGen::instance();
    iconId = textOrEmpty(table.getHeadArr(sex, roleType)[0]);
    w0TypeList = table.getCanWuList(sex, roleType).orElse(rt::array()).slice(0, rules::kingWeaponKinds);
    equData = nullptr;
}

const Value& CreateGenData::genObj()
{
    // A copy, or last_ would share its lists with the fields and miss changes made in place.
    const Value now = rt::deepCopy(assembled());
    writeChanges(genObj_, std::exchange(last_, now), now);
    return genObj_;
}

rt::Ref<General> CreateGenData::general()
{
    const auto view = rt::make<General>();
    view->resetGeneral(ConGenBase::CUST_CR_GEN_ID, rt::deepCopy(genObj()));
    return view;
}

Value CreateGenData::assembled() const
{
    const auto& table = ConCreateGen::instance();
    const Value cfg = rt::record({{"xing", xing},
                                  {"ming", ""},
                                  {"zi", ""},
                                  {"sex", sex},
                                  {"roleType", roleType},
                                  {"ageType", table.getAgeType(iconId)},
                                  {"quality", rules::kingQuality},
                                  {"iconId", iconId},
                                  {"modelId", table.getModleId(iconId)},
                                  {"intro", intro},
                                  {"w0TypeList", w0TypeList},
                                  {"skillLmtList", skillLmtList.orElse(emptyLists())}});
    const Value general = rt::record({{"cfg", cfg},
                                      {"skillList", skillList.orElse(emptyLists())},
                                      {"skillDtList", skillDtList.orElse(rt::record())},
                                      {"skillSltIndex", skillSltIndex}});
    // The extra points count twice: 60 rolled and 5 extra make a limit of 65, and the starting
    // value rises by 5 too.
    for (std::size_t i = 0; i < rolled.size(); ++i) {
        cfg.set(rt::textOf(rules::kingAttributes[i], "Lmt"), rolled[i] + extra[i]);
        general.set(rules::kingAttributes[i], rules::kingStart + extra[i]);
    }
    return general;
}

} // namespace game
