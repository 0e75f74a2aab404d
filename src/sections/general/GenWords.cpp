#include "sections/general/GenWords.h"

#include "basic/component/msg/MsgFigure.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UManual.h"
#include "sections/help/HelpView.h"
#include "sections/message/MsgBox.h"

namespace game {

std::string starsOf(int filled, int places)
{
    std::string stars;
    for (int i = 0; i < places; ++i)
        stars += i < filled ? "★" : "☆";
    return stars;
}

std::string spacedOut(std::string_view name)
{
    std::string spaced;
    for (const char32_t sign : rt::toCodePoints(name)) {
        if (!spaced.empty()) spaced += ' ';
        rt::appendCodePoint(spaced, sign);
    }
    return spaced;
}

std::string titleInHandbook(const General& general)
{
    const bool isLit = UManual::instance().isGenActive(general);
    return general.fullNameXMZ() + say(isLit ? "tujian_yidianliang" : "tujain_weidianliang");
}

const char* periodPicture(int periodIndex)
{
    constexpr std::array pictures{"new_mengdongqi", "new_chengzhangqi", "new_dunwuqi", "new_chengshuqi"};
    return pictures[std::size_t(std::clamp(periodIndex, 0, int(pictures.size()) - 1))];
}

bool hasFigure(const General& general) { return MsgFigure::exists(general); }

void showIntroOf(const rt::Ref<General>& general, const rt::Key& requester)
{
    MsgBox::showMsg(requester, general->intro(), MsgPm::getGen(general->id(), general, MsgPm::GEN_FORCE_ICON));
}

void showHelpAt(const rt::Key& anchor, const rt::Key& requester)
{
    Sections::show(HelpView::NAME, requester, HelpView::createParam(anchor.text()));
}

} // namespace game
