// The player's purse: game money, gold and food. Subscribers hear when the server changes any of them. It also warns
// before a reward overflows, and leads him who lacks something to where it is got.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class UMoneyFoodEtc final : public UDtBase
{
public:
    static constexpr auto NAME = "UMoneyFoodEtc";
    static UMoneyFoodEtc& instance() { return rt::singleton<UMoneyFoodEtc>(); }

    int getGameMoney() const;
    int getFood() const;
    int getUserMoney() const;     // all his gold
    int getUserMoneyReal() const; // the part of it that was recharged

    // --- Changing the client's copy; each gives the change that was made. What would leave less than 0 is refused, and
    // game money and food end at their caps. The block is stamped, so the server's next change of it may be refused:
    // screens leave paying to the server.
    int changeGameMoney(int numOffset, int logicIndex = -1);
    int changeFood(int numOffset, int logicIndex = -1);
    int changeUserMoney(int numOffset, int logicIndex = -1);
    int changeUserMoneyReal(int numOffset, int logicIndex = -1); // counts what is spent
    int addUserMoneyReal(int numOffset, int logicIndex = -1);

    // --- True when it would not fit: then he is asked, and the action is done if he wants it all the same.
    using Action = rt::Handler<void()>;
    bool isOverFlowIfGameMoneyGot(std::int64_t inGameMoney, const Action& sureForceDoAct = {}) const;
    bool isOverFlowIfFoodGot(std::int64_t inFood, const Action& sureForceDoAct = {}) const;
    bool isOverFlowIfRwdGot(const rt::Value& rwdArr, const Action& sureForceDoAct = {}) const; // a list of GRwdCost

    // --- Boxes with that text, whose buttons lead on
    void tryGotoShopAndGetGameMoney(const std::string& askMsg) const;
    void tryGotoShopAndGetFood(const std::string& askMsg) const;
    void tryGotoPayAndGetUserMoney(const std::string& askMsg) const;
    void tryGotoGangAndGangMoney(const std::string& askMsg) const;
    void tryGotoLiuBoGameAndGetLiuBoMoney(const std::string& askMsg) const;

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UMoneyFoodEtc& rt::singleton<UMoneyFoodEtc>();
    UMoneyFoodEtc() = default;

    std::array<int, 2> lastGold_{}; // both parts, as analytics knows them
};

} // namespace game
