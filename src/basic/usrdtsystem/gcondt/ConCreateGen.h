// What players may choose for the king whom they make themselves. What was read first counts until the program ends, so
// that no choice vanishes under a player's hands.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConCreateGen final : public ConTable<ConCreateGen>
{
public:
    static constexpr ConAbout about{"ConCreateGen"};

    // --- Three pages
    std::string title0() const { return text("title0"); }
    std::string title1() const { return text("title1"); }
    std::string title2() const { return text("title2"); }

    // --- Looks. Role type: 0 general, 1 secretary; sex: 0 male.
    rt::Value getCanWuList(int sex, int roleType) const { return choices(sex, roleType, "wuqi"); }
    rt::Value getHeadArr(int sex, int roleType) const { return choices(sex, roleType, "head"); }
    rt::Value getWuQi(int weaponType) const { return get("wuqi")[weaponType].orElse(nullptr); }
    rt::Value getGongNu(int roleType) const { return get("gongnu")[roleType].orElse(nullptr); }
    rt::Value getKaiJia(int roleType) const { return get("kaijia")[roleType].orElse(nullptr); }
    rt::Value getZuoQi() const { return get("zuoqi")[0].orElse(nullptr); }
    std::string getModleId(const rt::Key& headId) const { return rt::toText(get("head")[headId]["modle"].orElse("")); }
    int getAgeType(const rt::Key& headId) const { return rt::toInt(get("head")[headId]["ageType"]); }
    std::string getBigTextureUrl(const rt::Key& headId) const { return texture(headId, "bigTexture"); }
    std::string getNormalMapUrl(const rt::Key& headId) const { return texture(headId, "normalMap"); }

    // --- Points to spend
    int pointMin() const { return rt::toInt(get("pointMin")); } // of one limit
    int pointMax() const { return rt::toInt(get("pointMax")); }
    int sumPointMin() const { return rt::toInt(get("sumPointMin")); }
    int sumPointMax() const { return rt::toInt(get("sumPointMax")); }
    int tipPoint() const { return rt::toInt(get("tipPoint").orFalsy(2610)); }
    int tipStopTime() const { return rt::toInt(get("tipStopTime").orFalsy(1000)); }
    int getRandomNum() const { return rt::toInt(get("randomNum")); }

    // --- His skills: a pool for each slot, how many are lit, and the highest level of those
    rt::Value getSkillPools(int sex) const { return get("skills")[sex == 0 ? "nan" : "nv"]; }
    int getLitSkillNum() const { return rt::toInt(get("litSkillNum")); }
    int getLitSkillLv() const { return rt::toInt(get("litSkillLv")); }

    // --- His life
    rt::Value getYeWang(int index) const { return get("yewang")[index].orElse(nullptr); } // an ambition
    std::string getRandomInfo() const;                                                    // made up by chance

private:
    rt::Value get(const rt::Key& field) const;
    std::string text(const rt::Key& field) const { return rt::toText(get(field).orElse("")); }
    rt::Value choices(int sex, int roleType, const rt::Key& field) const;
    std::string texture(const rt::Key& headId, const rt::Key& field) const; // "" when the head has none

    mutable rt::Value first_;
};

} // namespace game
