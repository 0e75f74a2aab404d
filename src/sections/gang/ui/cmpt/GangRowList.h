// Rows one under the other that scroll. A tap unfolds one and folds the one before; what unfolds is scrolled into view.
#pragma once

#include "component/opt/CustomOption.h"
#include "component/scrollArea/ScrollArea.h"

namespace game {

class GangRowList final : public rt::Sprite
{
public:
    // The group also names the rows for scripts: "OptionButton::GROUP0" and so on. Without a style nothing unfolds.
    using StyleOf = rt::Handler<int(int index)>;
    GangRowList(const rt::Key& group, double width, double height, const StyleOf& styleOf = {});

    // So many rows, all folded, as far scrolled as before. Those that stand stay; `fill` is called for each.
    template <class Row, class Fill>
    void show(std::size_t count, Fill fill)
    {
        options_.resize(std::min(options_.size(), count));
        while (options_.size() < count)
            add(rt::make<Row>());
        for (std::size_t i = 0; i < count; ++i) {
            options_[i]->setSelected(false);
            fill(static_cast<Row&>(*options_[i]->customSp()), i);
        }
        layOut();
    }
    void scrollTo(double y); // of the rows, at its upper edge

private:
    void add(const rt::Ref<CustomSp>& row);
    void onSelect();
    void layOut();
    void hideUnseen();

    const rt::Key group_;
    const StyleOf styleOf_;
    const rt::Ref<rt::Sprite> content_ = rt::make<rt::Sprite>();
    const rt::Borrowed<ScrollArea> area_ = ScrollArea::borrow();
    std::vector<rt::Borrowed<CustomOption>> options_;
    double height_ = 0; // of them all
};

} // namespace game
