// Placing generals in the posts of an own city, and in its battle array: the questions and pickers that the city's page
// leads to. The outcome comes as a change of the city.
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/Government.h"

namespace game {

class CityOfficials final : public rt::Counted
{
public:
    explicit CityOfficials(const rt::Ref<City>& city) : city_(city) {}

    rt::Ref<General> holderOf(rules::Post post) const;
    void businessClickFun(rules::Post post); // a tap on its slot
    void setFightScene();

private:
    using Generals = std::vector<rt::Ref<General>>;

    void clickToAddOrRemoveGeneral(rules::Post post);
    Generals candidates() const;
    static void genChangeFun(const Generals& selection);
    bool genConfirmFun(const Generals& selection);
    static bool genCancelFun();
    void removeGeneralCommand() const { send({}); }
    void send(const rt::Key& genKey) const; // none dismisses
    void genConfirmFunScene() const;

    const rt::Ref<City> city_;
    rules::Post post_ = rules::POST_BUSINESS; // that was tapped last
};

} // namespace game
