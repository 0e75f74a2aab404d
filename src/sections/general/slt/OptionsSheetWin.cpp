#include "sections/general/slt/OptionsSheetWin.h"

#include "basic/language/Say.h"
#include "core/Sections.h"
#include "utils/Cookie.h"

namespace game {

rt::Value OptionsSheetWin::createPm(double globalx, double globaly)
{
    return rt::record({{"globalx", globalx}, {"globaly", globaly}});
}

rt::Value OptionsSheetWin::createPm(const rt::Node2D& button)
{
    const rt::Point tip = button.localToStage(0.6 * button.width(), 0.5 * button.height());
    return createPm(tip.x, tip.y);
}

// --- Choices

OptionsSheet::Group OptionsSheetWin::groupOf(const rt::Key& title, Choices choices, int chosen)
{
    std::vector<std::string> labels;
    for (const Choice& choice : choices)
        labels.push_back(say(choice.label));
    const int index = int(std::ranges::find(choices, chosen, &Choice::value) - choices.begin());
    return OptionsSheet::getSglOptions(say(title), index, std::move(labels));
}

int OptionsSheetWin::offered(Choices choices, const rt::Value& stored, int otherwise)
{
    const auto isIt = [&](const Choice& choice) { return stored == choice.value; };
    return std::ranges::any_of(choices, isIt) ? rt::toInt(stored) : otherwise;
}

int OptionsSheetWin::chosen(int groupIndex, Choices choices) const
{
    return choices[std::size_t(std::clamp(sheet_->getGpSltIndex(groupIndex), 0, int(choices.size()) - 1))].value;
}

// --- Life

void OptionsSheetWin::runCurModFun()
{
    sheet_ = OptionsSheet::borrow();
    sheet_->extKey = name().text() + "optionsSheet";
    sheet_->setOptionSheetCallBack(rt::handler(this, &OptionsSheetWin::onChoice),
                                   rt::handler(this, &OptionsSheetWin::close));
    fill(*sheet_);
    sheet_->moveTo(rt::toInt(sectionSwitch()["globalx"]), rt::toInt(sectionSwitch()["globaly"]));
    topSprite()->addChild(sheet_.ref());
}

void OptionsSheetWin::stopCurModFun()
{
    sheet_.reset();
    store();
    Cookie::flush();
}

bool OptionsSheetWin::dormant(const rt::Key&) { return mark_.put(sectionSwitch()); }

void OptionsSheetWin::doSecAutoStart()
{
    if (!mark_.isOn(sectionSwitch())) resetCurModule();
}

bool OptionsSheetWin::tryDoEscapeEvtFun()
{
    close();
    return true;
}

void OptionsSheetWin::close()
{
    Sections::clearSection(name());
    Notice::dispatchEvent(name().text() + "_EVENT_modHiding");
}

} // namespace game
