// A page of the gallery: one family of widgets, each in a part of its own under a title.
#pragma once

#include "basic/component/back/BackGround.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "component/UiBaseConfig.h"
#include "component/base/BorrowedGroups.h"
#include "tests/play/gallery/Gallery.h"

namespace page {

using namespace game;

constexpr double columnWidth = 600;
constexpr auto NAME = "Gallery";

// As a window has it, so that the lines of a page are those of a screen.
template <class T>
rt::Ref<T> keep(rt::Borrowed<T> widget)
{
    static auto& kept = *new BorrowedGroups;
    return kept.keep(std::move(widget), "def");
}

inline rt::Ref<QmImage> image(const rt::Key& name, double width = 0, double height = 0)
{
    const auto shown = QmImage::getQmImage(name, NAME);
    if (width > 0) shown->setWidth(width);
    if (height > 0) shown->setHeight(height);
    return shown;
}

inline rt::Ref<QmTextfield> text(const char* style, std::string_view words, int variant = 0)
{
    const auto field = QmTextfield::getQmTextfield(style);
    field->setType(variant);
    field->setText(words);
    return field;
}

// A part of the page: a title and what stands below it, in lines as wide as the column.
struct Part
{
    explicit Part(const char* title)
    {
        layout.resetAutoSet(sprite, {0, 0, columnWidth, 0}, AutoTypeSet::MIDDLE);
        layout.verSpace = 14;
        const auto divider = SplitComponent::getSplitComponent(SplitStyle::TITLE1_STYLE);
        divider->setText(title);
        const double scale = std::min(1.0, columnWidth / divider->width());
        divider->setScaleX(scale);
        divider->setScaleY(scale);
        layout.add(divider);
    }
    void line(const std::vector<rt::Ref<rt::Node2D>>& things, double gap = 12)
    {
        const auto row = rt::make<rt::Sprite>();
        double height = 0;
        for (const auto& thing : things)
            height = std::max(height, thing->height());
        AutoTypeSet cells(row, {0, 0, columnWidth, height}, AutoTypeSet::START, AutoTypeSet::MIDDLE);
        cells.lineFeedType = AutoTypeSet::NEVER;
        cells.horSpace = gap;
        for (const auto& thing : things)
            cells.add(thing);
        layout.add(row);
    }

    rt::Ref<rt::Sprite> sprite = rt::make<rt::Sprite>();
    AutoTypeSet layout;
};

using Parts = std::vector<rt::Ref<rt::Sprite>>;

// In as many columns as fit, on as many pictures as it takes.
inline void show(int width, int height, const std::string& name, Parts (*build)(), void (*prepare)(Gallery&) = nullptr)
{
    const auto gallery = rt::make<Gallery>(width, height);
    if (prepare) prepare(*gallery);
    const auto ground = BackGround::getObject();
    ground->resetBackGround(3);
    gallery->stage()->addChild(ground);
    const auto parts = rt::make<rt::Sprite>();
    gallery->stage()->addChild(parts);

    const int columns = int(width / (columnWidth + 30));
    const double margin = (width - columns * columnWidth) / (columns + 1);
    std::vector<double> ends(std::size_t(columns), 24);
    for (const auto& part : build()) {
        const auto shortest = std::ranges::min_element(ends);
        const double left = height - std::fmod(*shortest, height); // on this picture
        if (part->height() > left) *shortest += left + 24;
        part->moveTo(margin + double(shortest - ends.begin()) * (columnWidth + margin), *shortest);
        parts->addChild(part);
        *shortest += part->height() + 36;
    }
    gallery->driver.step(5); // boxes spring open
    for (int seen = 0; seen < std::ranges::max(ends); seen += height) {
        parts->setY(-seen);
        gallery->save(name + rt::toText(seen / height));
    }
}

inline void showWide(const std::string& name, Parts (*build)()) { show(1940, 900, name + "-wide", build); }

inline void showTall(const std::string& name, Parts (*build)()) { show(680, 1200, name + "-tall", build); }

} // namespace page
