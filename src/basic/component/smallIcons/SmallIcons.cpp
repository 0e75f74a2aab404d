#include "basic/component/smallIcons/SmallIcons.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr std::array<std::uint32_t, 3> captionColors{0x5B0000, 0x000000, 0x594C41}; // by state

} // namespace

void SmallIcons::reset(const std::vector<Entry>& entries)
{
    removeAll();
    const double side = Ui::smallIconWH();
    for (int i = 0; const auto& [state, text] : entries) {
        const rt::Rect box{i * (side / 2 + Ui::smallIconGapX()), i % 2 ? 0 : side / 2 + Ui::smallIconGapY(), side,
                           side};
        const auto caption = makeText(QmTFStyle::Proper_TF1, text, 1);
        caption->setFontSize(0.75 * side);
        if (std::size_t(state) < captionColors.size()) caption->setColor(captionColors[std::size_t(state)]);
        centreIn(*caption, box);
        addChild(makeImage(rt::textOf("iconbk_equ_sign", state), NAME, box));
        addChild(caption);
        ++i;
    }
}

} // namespace game
