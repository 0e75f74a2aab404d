#include "sections/gang/GangWindow.h"

#include "basic/language/Say.h"
#include "basic/language/StringFilterUtils.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "runtime/value/Text.h"
#include "sections/message/FlyBox.h"

namespace game {

using Ui = UiBaseConfig;

void GangFollower::follow(const rt::Key& name, const Work& handler)
{
    DoGangAction::addGangDataChangeHandler(handler, name);
    atEnd([name] { DoGangAction::dltGangDataChangeHandler(name); });
    refreshOn(UGang::instance(), handler);
}

// --- Windows

void GangWindow::showFun()
{
    ModWinBase::showFun();
    setLayersVisible(true);
    runCurModule();
}

void GangWindow::hideFun()
{
    stopCurModule();
    setLayersVisible(false);
    ModWinBase::hideFun();
}

void GangWindow::disposeEvtFun()
{
    follower_.endSubscriptions();
    ModWinBase::disposeEvtFun();
}

void GangWindow::openInstead(const rt::Key& screen, const rt::Value& param)
{
    if (Sections::show(screen, name(), param)) hide();
}

void GangWindow::setLayersVisible(bool isVisible) const
{
    bottomSprite()->setVisible(isVisible);
    topSprite()->setVisible(isVisible);
}

rt::Rect GangWindow::addStrip(const rt::Key& headingKey)
{
    const rt::Rect box{0, Ui::topH1(), modStageW(), Ui::topH3()};
    const auto strip = keep(makeImage("@color@0xff000000", name(), box));
    strip->setAlpha(0.8);
    bottomSprite()->addChild(strip);
    if (!headingKey) return box;
    const auto heading = keep(makeText(QmTFStyle::Title_TF1, say(headingKey)));
    centreIn(*heading, {Ui::leftGap2(), box.y, heading->width(), box.height});
    bottomSprite()->addChild(heading);
    return box;
}

// --- Helpers

namespace gang {

rt::Ref<Gang> own() { return GGangList::instance().getGangDt(UGang::instance().gangId()); }

std::string positionName(int position)
{
    return say(position == Gang::MASTER   ? "Gang_Master"
               : position == Gang::DEPUTY ? "Gang_DeputyMaster"
                                          : "Gang_Member");
}

rt::Ref<QmButton> makeButton(const rt::Key& style, const rt::Key& module, const char* key, const rt::Key& text,
                             const rt::Handler<void()>& click, int variant)
{
    const auto button = QmButton::getQmButton(style, rt::textOf(module, "_", key));
    button->setType(variant);
    button->setLabel(key);
    if (text) button->setText(say(text));
    button->setMouseEvtFun(rt::handler(button.get(), [click] { rt::Handler{click}(); }));
    return button;
}

// The filter answers in lower case.
bool checkWords(const std::string& text, const rt::Key& module)
{
    if (rt::lowerCase(StringFilterUtils::instance().stringFilter(text)) == rt::lowerCase(text)) return true;
    FlyBox::addFlyMsg(say("user_invalidchar"), module);
    return false;
}

std::optional<std::string> checkName(const std::string& typed, const rt::Key& module)
{
    const auto refuse = [&](const char* why) { return FlyBox::addFlyMsg(say(why), module), std::nullopt; };
    if (!rules::isPlainName(typed)) return refuse("user_invalidchar");
    if (!checkWords(typed, module)) return {};
    const std::string name(rt::trim(typed));
    if (!rules::guilds::isNameWidthRight(GGangList::gangCfg(), name)) return refuse("Gang_NameTip");
    return name;
}

void returnToHub(const rt::Key& requester)
{
    Sections::clearSectionList(false);
    Sections::show("GangMainWindow", requester, GangWindow::createParam());
}

} // namespace gang

} // namespace game
