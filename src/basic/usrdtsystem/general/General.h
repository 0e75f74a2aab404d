// The view of one general. His record stands in an area's tree, under "roles", his owner's key and his own; what he is
// by birth stands in the table, or for one whom a player made in his record's "cfg".
//
//     const auto general = UGenList::instance().getMyGeneral(NAME, genKey);
//     general->name();  general->genLv().curLvExp();  general->genEquList().mainWpn();
//     watch(*general, rt::handler(this, &GenDetail::refresh));
//
// A view holds no other general and no city, but asks their stores each time, so views never keep each other alive.
#pragma once

#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/general/GenDuties.h"
#include "basic/usrdtsystem/general/GenEquList.h"
#include "basic/usrdtsystem/general/GenGrowth.h"
#include "basic/usrdtsystem/general/GenSkillList.h"
#include "basic/usrdtsystem/general/GenStatus.h"

namespace game {

class City;

class General final : public PooledView<General>
{
public:
    static constexpr auto NAME = "General";
    using enum ConGenBase::Sex;
    using enum ConGenBase::RoleType;

    static rt::Ref<General> ofId(const rt::Key& genId); // a free view without a record; none for an unknown id

    // The record's id counts before the one given. Without a record he is as he would come.
    void resetGeneral(const rt::Key& id, const rt::Value& genObj = {}, const rt::Key& genKey = {},
                      const rt::Key& area = {}, const std::string& masterId = {});

    // --- Who and whose he is
    const rt::Key& id() const { return id_; }
    const rt::Key& genKey() const { return genKey_; }
    const rt::Key& area() const { return area_; }
    const std::string& masterId() const { return masterId_; }
    const rt::Key& genKingdomSaveKey() const { return ownerKey_; }
    const rules::GeneralRecord& genObj() const { return genObj_; } // null without a record
    rt::Value genCfg() const;                                      // null for an id that the table lacks

    bool isUsrMaster() const;
    rt::Ref<General> masterGen() const; // the lord whom he serves; none for the player's own
    std::string masterName() const;

    // --- By birth
    int sex() const { return rt::toInt(genCfg()["sex"]); }
    bool isMale() const { return sex() == SEX_MALE; }
    bool isFemale() const { return sex() == SEX_FEMALE; }
    int roleType() const { return rt::toInt(genCfg()["roleType"]); }
    bool isGeneral() const { return roleType() == ROLETYPE_GENERAL; }
    bool isSecretary() const { return roleType() == ROLETYPE_SECRETARY; }
    int ageType() const { return rt::toInt(genCfg()["ageType"]); }
    int kingSign() const { return rt::toInt(genCfg()["kingSign"]); }
    int quality() const { return rt::toInt(genCfg()["quality"]); }

    // --- Words
    std::string name() const; // the one that the player gave him, or the server, or his parents
    std::string reName() const { return genObj_.givenName(); }
    std::string nameFromCfg() const { return conGenBase->getGenName(id_, genCfg()); }
    std::string fullNameXMZ() const;
    std::string genPieceName() const { return conGenBase->getGenPieceName(id_, genCfg()); }
    std::string xing() const { return textOrEmpty(genCfg()["xing"]); }
    std::string ming() const { return textOrEmpty(genCfg()["ming"]); }
    std::string zi() const { return textOrEmpty(genCfg()["zi"]); }
    std::string intro() const { return textOrEmpty(genCfg()["intro"]); }
    std::string roleTypeName() const { return textOrEmpty(conGenBase->getGenRoleTypeArr()[roleType()]); }
    std::string qualityName() const { return textOrEmpty(conGenBase->getGenQltNameArr()[quality()]); }

    // --- Pictures and his model
    std::string iconId() const { return textOrEmpty(genCfg()["iconId"]); }
    std::string iconUrl() const { return conGenBase->getGenIconUrl(id_, genCfg()); }
    std::string halfBodyUrl() const { return conGenBase->getGenHalfBodyUrl(id_, genCfg()); }
    std::string halfBodyCartonUrl() const { return conGenBase->getGenHalfBodyCartonUrl(id_, genCfg()); }
    bool hasHalfBody() const;
    std::string nameUrl() const;
    std::string nameAniKey() const;
    std::string modelId() const { return textOrEmpty(genCfg()["modelId"]); }
    std::string moduleUrl() const;

    // --- His record
    double timeStamp() const { return rt::toNumber(genObj_["timeStamp"].orElse({})); } // NaN without one
    int exp() const { return genLv_.exp(); }
    int lv() const { return genLv_.lv(); }
    int grade() const { return genGrade_.grade(); }
    int tl() const { return genTL_.tl(); }
    int tlTopLmt() const { return genTL_.tlTopLmt(); }
    int srvPt() const { return govPst_.srvPt(); }
    int hp() const { return rules::trainedValue(clientTables(), genObj_, GenStatus::FSTATUS_HP); }
    int hpTopLmt() const { return govPst_.genHpTopLmt(); }
    int maxHp() const { return rt::toInt(genObj_["maxHp"].orElse(hpTopLmt())); }
    double morale() const { return rt::toNumber(genObj_["morale"].orElse(conGenBase->getGenInitMorale())); }
    int oH() const;                           // his condition, up to 100
    int getPLD() const { return 100 - oH(); } // how tired he is
    int fightingHorse() const { return rt::toInt(genObj_["fightingHorse"]); }
    std::int64_t installedLastTime() const { return rt::toInt64(genObj_["instLastTime"]); }
    int mhTimes() const { return rt::toInt(genObj_.transformation()["times"]); } // transformations
    int mhSkillLv() const { return rt::toInt(genObj_.transformation()["skillLv"]); }
    bool isGenPvpTongXing() const { return rt::toInt(genObj_["isPvpTongXing"]) == 1; }
    rt::Value skillList() const { return genObj_.skillLists().orElse(nullptr); }
    rt::Value skillDtList() const { return genObj_.skills().orElse(nullptr); }
    int getFightPower() const { return genStatus_.getFightPower(); }

    // --- His sides
    const GenLv& genLv() const { return genLv_; }
    const GenTL& genTL() const { return genTL_; }
    const GenGrade& genGrade() const { return genGrade_; }
    const GenPeriod& genPeriod() const { return genPeriod_; }
    const GenStar& genStar() const { return genStar_; }
    const GenTask& genTask() const { return genTask_; }
    const GenAct& genAct() const { return genAct_; }
    const GenGovPst& govPst() const { return govPst_; }
    const GenAsstList& genAsstList() const { return genAsstList_; }
    const GenSkillList& genSkillList() const { return genSkillList_; }
    GenEquList& genEquList() const { return genEquList_; }
    GenStatus& genStatus() const { return genStatus_; }

    // --- Where he stands, and his office there
    rt::Key cityKey() const { return genObj_.city(); }
    rt::Ref<City> city() const; // or none
    bool isAgricSec() const;
    bool isBizSec() const;
    bool isMedicSec() const;
    bool isStarSec() const;
    bool isAdviserSec() const;

    bool isChiefGen() const { return !genObj_.isAssistant(); } // he is nobody's assistant
    rt::Key chiefKey() const;                                  // none unless his chief is in the same city

    // The star general of his team, for as long as somebody holds that view.
    rt::Ref<General> startGen() const { return startGen_.lock(); }
    void setStartGen(const rt::Ref<General>& star);

    // --- What can be done with him
    bool canFightMove() const; // he has neither task nor office
    bool isBioFighting() const;
    bool canDes() const;    // to be dismissed he must wear nothing and have no assistant
    bool canQltDes() const; // and not be too good for it
    bool canMedic() const;
    bool canEatDrug(const rt::Key& /*propId*/) const { return false; }
    bool canDrinkWine(const rt::Key& /*propId*/) const { return false; }

    // --- Notes of whoever uses the view
    void setCacheKeyVal(const rt::Key& key, const rt::Value& value);
    rt::Value getCacheKeyVal(const rt::Key& key, const rt::Value& valIfNull = 0) const
    {
        return notes_[key].orElse(valIfNull);
    }
    std::uint32_t pow = 0;
    double temFtPower = 0; // his fight power when he was last sorted

    static const rt::ClassInfo& classInfo(); // what the lines that he speaks may ask
    const rt::ClassInfo& info() const override { return classInfo(); }

protected:
    void disposeFun() override;

private:
    void onGenerals(const DataChange& change);
    void forgetGeneral();

    rt::Key id_, genKey_, area_, ownerKey_;
    std::string masterId_;
    rules::GeneralRecord genObj_ = rt::Value(nullptr);
    rt::Value notes_;
    rt::Weak<General> startGen_;
    bool isWatching_ = false;

    GenLv genLv_{*this};
    GenTL genTL_{*this};
    GenGrade genGrade_{*this};
    GenPeriod genPeriod_{*this};
    GenStar genStar_{*this};
    GenTask genTask_{*this};
    GenAct genAct_{*this};
    GenGovPst govPst_{*this};
    GenAsstList genAsstList_{*this};
    GenSkillList genSkillList_{*this};
    mutable GenEquList genEquList_{*this};
    mutable GenStatus genStatus_{*this};
};

} // namespace game
