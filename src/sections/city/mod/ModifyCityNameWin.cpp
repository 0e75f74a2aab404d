#include "sections/city/mod/ModifyCityNameWin.h"

#include "basic/StringFilterUtils.h"
#include "basic/component/cost/CostCmpt.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Languages.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/rules/Government.h"
#include "component/AutoTypeSet.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/city/CityParam.h"
#include "sections/message/FlyBox.h"

namespace game {

using Ui = UiBaseConfig;

TopBarType::Word ModifyCityNameWin::getTopBarValue() const
{
    return ModWinBase::getTopBarValue() | TopBarType::USR_ICON | TopBarType::USR_ICON_NAME;
}

bool ModifyCityNameWin::reset(const rt::Value& actPar)
{
    const auto city = cityOfParam(actPar, "curCity");
    if (!city) return false;
    if (city != city_) release();
    city_ = city;
    return ModWinBase::reset(actPar);
}

void ModifyCityNameWin::initUiFun()
{
    const auto content = rt::make<rt::Sprite>();
    AutoTypeSet rows(content, {0, 0, Ui::downPubWin_Width(), 0}, AutoTypeSet::MIDDLE);
    rows.verSpace = Ui::verSpace2();
    rows.add(
        makeText(QmTFStyle::Intro_TF, Languages::getLanguage("cityName_des", rt::record({{"name", city_->name()}}))));
    box_ = keep(TextBox::borrow());
    box_->resetBox(NAME, QmTFStyle::Landing_TF, Ui::px(420), 2 * Ui::fontSize2());
    rows.add(box_);

    const auto line = keep(SplitComponent::borrow(SplitStyle::LINE_H1));
    rows.add(line);
    const auto cost = keep(CostCmpt::borrow());
    cost->setShowTitle(true);
    cost->resetItemsById("pvpcity_gaiming");
    rows.add(cost);
    cost->setX(line->x());
    rows.add(keep(SplitComponent::borrow(SplitStyle::LINE_H1)));

    const auto onButton = [this](ButtonBase& button) {
        button.label() == QmBtnPm::BTN_KEY_CANCEL ? close() : confirm();
    };
    keep(DownPubWin::borrow())
        ->open(*topSprite(), {.title = Languages::getLanguage("cityName_set"),
                              .close = rt::handler(&close),
                              .content = content,
                              .buttons = QmBtnPm::getCancelConfirmBtns(NAME),
                              .click = rt::handler(this, onButton)});
}

void ModifyCityNameWin::disposeUiFun()
{
    box_ = nullptr;
    city_ = nullptr;
    ModWinBase::disposeUiFun();
}

void ModifyCityNameWin::initEvtFun()
{
    ModWinBase::initEvtFun();
    listen(Logic87Editor::EVENT, rt::handler(this, &ModifyCityNameWin::onProposal));
}

// Cost, length and whether the name is taken are for the server to judge.
void ModifyCityNameWin::confirm()
{
    if (!rules::hasOnlyNameCharacters(box_->text()))
        return FlyBox::addFlyMsg(Languages::getLanguage("user_invalidchar"), NAME);
    const std::string name = StringFilterUtils::instance().stringFilter(box_->text());
    box_->setText(name);
    if (name.find('*') != name.npos) return FlyBox::addFlyMsg(Languages::getLanguage("nickName_invalidName"), NAME);
    DoCityAction::setPvpCityName(city_->area(), city_->cityKey(), name);
    close();
}

void ModifyCityNameWin::close() { Sections::hide(NAME, NAME, true); }

} // namespace game
