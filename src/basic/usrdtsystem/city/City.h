// One city of one area: its record, what the tables say of it, and what follows from both. Everybody shares the one
// view that UCityList hands out, and may watch it:
//
//     const auto city = UCityList::instance().getCity(UserData::pveKey(), "cC4_6");
//     watch(*city, rt::handler(this, &CitySprite::refresh));
//     city->cityTax().getTaxFood();
//
// It holds no other view but asks for each anew, so neighbours and generals close no ring. When its record is gone it
// tells the last that it knew, and is silent.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/city/CityParts.h"

namespace game {

class Kingdom;

class City final : public UDtBase
{
public:
    static constexpr auto NAME = "City";

    void resetCity(const rt::Key& inId, const rt::Value& inCityObj = {}, const rt::Key& inCityKey = {},
                   const rt::Key& inArea = {});

    // --- Which it is
    const rt::Key& id() const { return id_; } // in the tables
    const rt::Key& cityKey() const { return cityKey_; }
    const rt::Key& area() const { return area_; }
    bool isPveCity() const; // of the player's own world
    bool isPvpCity() const; // of his present shared one
    const rules::CityRecord& cityObj() const { return cityObj_; }
    rt::Value cityCfg() const;

    // --- What the tables say
    std::string name() const;
    std::string deatilName() const; // two characters stand apart
    std::string intro() const;
    std::string fightSceneUrl() const;
    int type() const;    // a rules::CityType
    int extType() const; // not 0: a pass
    int dpType() const;
    bool isDropOutCity() const { return rules::yieldsDropOuts(type()); }
    int ptX() const;
    int ptY() const;
    int ptZ() const;     // its height
    int element() const; // -1 without one
    bool isEmptyElement() const;

    // --- Its pictures
    std::string iconId() const;
    std::string iconUrl() const;
    std::string nameUrl() const;
    bool isHide() const;

    // --- Its owner
    std::string masterId() const;  // "" when it is free
    std::string plunderId() const; // who takes its tribute
    bool isUsrMaster() const;
    std::string masterName() const;
    rt::Ref<General> masterGen() const; // of a lord
    rt::Ref<Kingdom> kingdom() const;
    int flag() const;
    bool isUsrMainCity() const; // the seat of its owner, whoever he is

    // --- Its generals
    int getGenNum() const;                                        // its owner's
    int genNumLmt() const;                                        // 0: no limit
    std::vector<rt::Ref<General>> getGenList(int type = 0) const; // its owner's, or with another type anybody's

    // --- War
    int cityMorale() const;
    bool mianZhan() const;    // its owner has a truce
    int mianZhanTime() const; // for so many seconds more
    bool canFight() const;
    bool canBeFightByUser() const; // it is another's, and a road leads to it from one of the player's
    bool declaredWar() const;      // the player has, on its owner
    bool isWarning() const;        // newcomers to the shared world begin here
    int lianjiCdTime() const;      // seconds until its resources may be attacked again
    bool canLianjiMinTs() const;

    // --- Its sides
    int lv() const;
    CityLv cityLv() const { return CityLv(*this); }
    CityPathTo cityPathTo() const { return CityPathTo(*this); }
    CityTax cityTax() const { return CityTax(*this); }
    CitySec citySec() const { return CitySec(*this); }
    CitySpy citySpy() const { return CitySpy(*this); }
    CityMissList cityMissList() const { return CityMissList(*this); }
    CityFightList cityFightList() const { return CityFightList(*this); }
    CityDropOut dropOut() const { return CityDropOut(*this); }

    static const rt::ClassInfo& classInfo();
    const rt::ClassInfo& info() const override { return classInfo(); }

private:
    friend class UCityList; // which passes on the changes of this city

    rt::Key id_, cityKey_, area_;
    rules::CityRecord cityObj_;
    rt::Value ownCfg_;
};

} // namespace game
