// All that a player has chosen for his king. A fresh one makes a whole general already, so other screens use it for
// somebody who is only looked at:
//
//     CreateGenData made;
//     made.iconId = "gh2001";
//     made.genObj()["cfg"].set("modelId", "gm1000");        the record is the same at every call
//     general->resetGeneral(ConGenBase::CUST_CR_GEN_ID, made.genObj());
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/Kings.h"

namespace game {

class CreateGenData
{
public:
    CreateGenData();

    std::string xing, iconId, intro;
    int yeWang = 0, sex = 0, roleType = 0;
    rt::Value w0TypeList, equData = nullptr;
    rt::Value skillList = nullptr, skillLmtList = nullptr, skillDtList = nullptr; // until they are drawn
    int skillSltIndex = 0;

    rules::KingPoints rolled{}, extra{}; // his limits are the sums of both
    double xiaoYan = 0, xiShu = 1;       // the sum of what was rolled times a coefficient, and that coefficient

    // What does not suit his new sex or calling is drawn anew.
    void become(int newSex, int newRoleType);

    // Only what the fields have changed since the last call is written, so a caller's own changes last.
    const rt::Value& genObj();
    rt::Ref<General> general(); // a view of him as he is now

private:
    rt::Value assembled() const;

    rt::Value genObj_ = rt::record(), last_ = rt::record();
};

} // namespace game
