// Short names for the tables of rules and the stores of the player's data, for those who are one themselves. A name can
// be used wherever the header of its class is included:
//
//     if (conPropBase->isEquProp(id)) ...
#pragma once

#include "basic/usrdtsystem/base/DataBase.h"

namespace game {

// Gives the tables of rules and the stores a short way to reach each other without including each
// other's headers. Each constant is an empty object whose arrow asks the class for its single
// instance, so conVipBase->f() means ConVipBase::instance().f(). The names are protected static
// members, so they cost an object no memory and can be used only in classes derived from this one.
// They say nothing about whether the target has been started: that depends on the order in which
// UsrDtSystem starts the stores.
class CBaseDt : public DataBase
{
    // T may be a class that is only declared, because the body of the arrow is compiled just where
    // it is used. This is what lets stores that derive from this class be named here without a
    // circle of includes.
    template <class T>
    struct One
    {
        // Asked anew at each use and never kept, so no pointer has to be set up before the first
        // call or cleared at a stop.
        T* operator->() const { return &T::instance(); }
    };

protected:
    // The word "class" inside the brackets also declares the class, in the namespace game. The
    // real one must therefore live there under the same name, and must offer a static instance()
    // that gives a reference to it.
    static constexpr One<class GConDtSystem> gConBase{};
    static constexpr One<class ConBasicPubBase> conBasicPubBase{};
    static constexpr One<class ConSrvCoreBase> conSrvCoreBase{};
    static constexpr One<class ConServerBase> conServerBase{};
    static constexpr One<class ConLanguageBase> conLanguageBase{};
    static constexpr One<class ConAnalyticsBase> conAnalyticsBase{};
    static constexpr One<class ConSocialBase> conSocialBase{};
    static constexpr One<class ConVipBase> conVipBase{};
    static constexpr One<class ConRwdListBase> conRwdListBase{};
    static constexpr One<class ConGoodBase> conGoodBase{};
    static constexpr One<class ConPropBase> conPropBase{};
    static constexpr One<class ConWineBase> conWineBase{};
    static constexpr One<class ConDrugBase> conDrugBase{};
    static constexpr One<class ConCofferBarn> conCofferBarnBase{};
    static constexpr One<class ConGenBase> conGenBase{};
    static constexpr One<class ConGenEquBase> conGenEquBase{};
    static constexpr One<class ConGenPieceBase> conGenPieceBase{};
    static constexpr One<class ConGenAsstBase> conGenAsstBase{};
    static constexpr One<class ConGenPeriodBase> conGenPeriodBase{};
    static constexpr One<class ConGenGovPstBase> conGenGovPstBase{};
    static constexpr One<class ConGenLvBase> conGenLvBase{};
    static constexpr One<class ConGenStatusBase> conGenStatusBase{};
    static constexpr One<class ConGenGradeBase> conGenGradeBase{};
    static constexpr One<class ConCityBase> conCityBase{};
    static constexpr One<class ConCityLvBase> conCityLvBase{};
    static constexpr One<class ConMissionBase> conMissionBase{};
    static constexpr One<class ConStoryBase> conStoryBase{};

    static constexpr One<class UsrDtSystem> uDtBase{};
    static constexpr One<class GTimer> gTimerBase{};
    static constexpr One<class UIdentity> uIdentityBase{};
    static constexpr One<class UVip> uVipBase{};
    static constexpr One<class UMoneyFoodEtc> uMoneyFoodEtc{};
    static constexpr One<class UCofferBarn> uCofferBarnBase{};
    static constexpr One<class UShopping> uShoppingBase{};
    static constexpr One<class UPropList> uPropBase{};
    static constexpr One<class UGenList> uGenBase{};
    static constexpr One<class UGenPieceList> uGenPieceBase{};
    static constexpr One<class UCityList> uCityBase{};
    static constexpr One<class UMission> uMissionBase{};
    static constexpr One<class MissCondition> uMissionConditionBase{};
    static constexpr One<class USocial> uSocialBase{};
    static constexpr One<class UAny> uAny{};
    static constexpr One<class GRwdCostMsg> gRwdCostMsgWin{};
};

} // namespace game
