// The lines by which a player comes to the screens of growth from the map, and what he has to own there.
#pragma once

#include "runtime/value/Convert.h"

namespace ways {

inline const std::string hall = "tap KivBottomBar::back2\n", sky = "tap GBtnList_genStar\n";
inline const std::string wealthy =
    R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "id": "gameMoney", "num": 500000}, {"type": 9, "id": "food", "num": 90000}, )"
    R"({"type": 9, "id": "userMoney", "num": 5000}, {"type": 3, "id": "prop1000", "num": 500}]}})"
    "\n";

inline std::string veteran(std::string_view id, std::string_view with = "{}")
{
    return rt::textOf(R"(control {"veteran": {"uid": "@", "id": ")", id, R"(", "with": )", with, "}}\n");
}

inline std::string picking(std::string_view id)
{
    return rt::textOf("until screen GenSltWindow\ntap KivMltUiItem::icon_", id,
                      "\ntap 确定\nuntil closed GenSltWindow\n");
}

inline std::string starBox(std::string_view entry, std::string_view general = {})
{
    return rt::textOf(sky, "tap GenStarView::", entry, "\nrest\n",
                      general.empty() ? "" : "tap FtTeams::starGen\n" + picking(general));
}

inline std::string welfare(std::string_view key)
{
    return rt::textOf("tap GBtnList_atvlist\nrest\ntap GBtnList_", key, "\nrest\n");
}

inline std::string studying(std::string_view general)
{
    return "tap nvguanxueyuan_atv_pub_btn_start\ntap FemaleLearnSkillItem0::femaleSkillLearnAdd_genCard\n" +
           picking(general) + "tap nvguanxueyuan_slot0\ntap 被动技能\nuntil text 束脩\ntap 确定\nuntil text 03:59\n";
}

// Two of each general who can go berserk, and a weapon of each kind.
inline std::string berserkers()
{
    std::string lines;
    for (const char* id : {"g1381", "g1055", "g1100", "g1107", "g1031", "g1013"})
        lines += veteran(id) + veteran(id);
    for (const char* id : {"prop20013", "prop20313"})
        lines += rt::textOf(R"(control {"give": {"uid": "@", "rewards": [{"type": 3, "id": ")", id,
                            R"(", "num": 1}]}})", "\n");
    return lines;
}

inline std::string wizardSteps(int count)
{
    std::string lines;
    while (count--)
        lines += "tap CreateCustGeneral_next\nframes 3\n";
    return lines;
}

inline const std::string lives = "tap GBtnList_biography\nrest\n", handbook = "tap GBtnList_manual\nrest\n";

} // namespace ways
