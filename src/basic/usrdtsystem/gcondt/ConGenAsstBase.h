// Assistants of generals: four ranks of deputies, wives and concubines. Who may serve whom, and how much of an
// assistant's gifts his chief gains.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Training.h"

namespace game {

class ConGenAsstBase final : public ConTable<ConGenAsstBase>
{
    static constexpr ConPart kinds{"basicPub", "general", "asst"};

public:
    static constexpr ConAbout about{"ConGenAsstBase"};

    // --- Kinds
    static constexpr int ASST_TYPE_FUJIANG = 0, ASST_TYPE_PIANJIANG = 1, ASST_TYPE_PIJIANG = 2, ASST_TYPE_YAJIANG = 3,
                         ASST_TYPE_WIFE = 10, ASST_TYPE_CONCUBINE = 11, ASST_TYPE_ANY_TYPE = -1;
    static constexpr std::array ASST_TYPE_LIST{ASST_TYPE_FUJIANG, ASST_TYPE_PIANJIANG, ASST_TYPE_PIJIANG,
                                               ASST_TYPE_YAJIANG, ASST_TYPE_WIFE,      ASST_TYPE_CONCUBINE};
    static bool isAsstTypeLegal(int type) { return std::ranges::count(ASST_TYPE_LIST, type); }
    static std::string getGenAsstKey(int type) { return isAsstTypeLegal(type) ? rt::textOf("asst", type) : ""; }
    static std::string TOTAL_TYPE_KEY_LIST(int type) // where a general's record holds them
    {
        return isAsstTypeLegal(type) ? rt::textOf("asst", type, "List") : "";
    }
    std::string getGenAsstName(int type, int kind = 0) const; // kind 1: in short

    // --- Results. All but 0 are refusals.
    using Install = rules::AsstInstall;
    using enum rules::AsstInstall;
    enum Uninstall
    {
        UNINSTALL_RST_LEGAL = 0,
        UNINSTALL_RST_GENDATA_INLEGAL = -1,
        UNINSTALL_RST_ASST_TYPE_INLEGAL = -2,
        UNINSTALL_RST_NEEDNOT_ASST_NULL = -3
    };

    // The records of generals whom players made answer for these, as in ConGenBase.
    Install canInstallGenAsst(const rt::Key& chiefId, const rt::Key& asstId, int type, const rt::Value& chiefCfg = {},
                              const rt::Value& asstCfg = {}, int vipLv = 0) const;

    // The part of an assistant's attribute that his chief gains. Chiefs of some kinds have scales of their own.
    double getCheifStAddScale(int type, const rt::Key& stKey, int chiefStType = 0) const;

    // The women whom a general may take, or from the list of refusals (source 1) those whom he may not.
    rt::Value getWifeOrConcubineName(const rt::Key& genId, int type, int source = 0) const;
    static std::string getKingVipAsstExtQltKey(int type) { return rt::textOf("kingSubordinate", type); }
};

} // namespace game
