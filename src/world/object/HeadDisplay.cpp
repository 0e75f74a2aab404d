/*
 * Builds and lays out what hangs over a fighter: a name drawn into a texture of its own, a life
 * bar with an optional image beside it, and a sprite set from outside. showName and showBar put
 * their nodes into the caller's sprite, and place then arranges them from one point, with y
 * growing downwards. Visibility and alpha go through parts(), where a null stands for what is not
 * shown. Release drops the bar and the name but leaves the sprite alone.
 */
#include "world/object/HeadDisplay.h"

#include "basic/component/processbar/Blood.h"
#include "world/lib/Pool.h"

namespace game::world {

namespace {

constexpr double barWidth = 0.5, barHeight = 0.45; // of the bar in fights of generals: a crowd stands close
constexpr int plateWidth = 340, plateHeight = 38, nameSize = 12, markGap = 5;

rt::Ref<rt::Texture> drawPlate(const std::string& markup)
{
    const auto text = Pool::CreateTextField(2, {}, nameSize);
    text->setMarkup(markup);
    text->setWidth(text->textWidth() + 5);
    text->setHeight(text->textHeight() + 3);
    text->setFilters(rt::array({rt::glow(0, 1, 4, 4, 30)}));
    const auto plate = rt::make<rt::Bitmap>(plateWidth, plateHeight);
    // The text is centred on a plate of fixed size: one 100 wide starts at 120.
    text->draw(*plate, 1, (plateWidth - text->width()) / 2, (plateHeight - text->height()) / 2);
    Pool::ReleaseTextField(text);
    return rt::GpuTexture::fromBitmap(plate, "SceneObject", "bgra", true);
}

// In a crowd the bars of life would lie on each other. A newer bar moves up until it covers no older one; those lie
// before it in the layer.
double freeHeight(const Blood& bar, double x, double y)
{
    const auto* layer = bar.parent();
    const double width = bar.width(), height = bar.height();
    constexpr int mostRows = 4;
    // At most three moves. With a height of 10, a bar at 100 that covers one at 95 goes to 85, and
    // the search starts afresh because that place may be taken too.
    for (int row = 1; layer && row < mostRows; ++row) {
        const auto covers = [&](int index) {
            const auto other = rt::refCast<Blood>(layer->childAt(index));
            return other && other->visible() && std::abs(other->x() - x) < width && std::abs(other->y() - y) < height;
        };
        // showBar inserts each bar at index 0, so the older ones have the higher indexes.
        int index = layer->indexOf(bar) + 1;
        while (index < layer->childCount() && !covers(index))
            ++index;
        if (index >= layer->childCount()) break;
        y = layer->childAt(index)->y() - height;
    }
    return y;
}

template <class Node>
void drop(rt::Ref<Node>& node)
{
    // The field is emptied before the node is disposed, so it never points to a disposed one.
    if (node) std::exchange(node, nullptr)->dispose();
}

} // namespace

HeadDisplay::HeadDisplay() = default;
HeadDisplay::~HeadDisplay() = default;

void HeadDisplay::showBar(rt::Sprite& contain, bool isFriend, const rt::Ref<rt::Texture>& other)
{
    if (!lifeBar) {
        contain.insertChild(lifeBar = rt::make<Blood>(Blood::BACK, isFriend ? Blood::FRIEND : Blood::FOE), 0);
        lifeBar->setScaleX(barWidth);
        lifeBar->setScaleY(barHeight);
        if (other) contain.insertChild(showLifeOther = rt::make<rt::Image>(other), 0);
    }
    isBarShown_ = true;
    lifeBar->setVisible(true);
    if (showLifeOther) showLifeOther->setVisible(true);
}

void HeadDisplay::hideBar()
{
    isBarShown_ = false;
    if (lifeBar) lifeBar->setVisible(false);
    if (showLifeOther) showLifeOther->setVisible(false);
}

void HeadDisplay::setLife(double life, double maxLife) const
{
    // Before the first showBar there is no bar, and the values are not kept.
    if (lifeBar) lifeBar->setPercent(life, maxLife);
}

void HeadDisplay::showName(const std::string& markup, rt::Sprite& contain)
{
    // The old name goes first, so an empty markup just removes it, and it is already gone when the
    // error is thrown.
    releaseName();
    if (markup == "undefined") throw rt::Error("属性不合法");
    if (!markup.empty()) contain.insertChild(nameImage = rt::make<rt::Image>(drawPlate(markup)), 0);
}

void HeadDisplay::releaseName()
{
    if (!nameImage) return;
    // Each name has its own texture from drawPlate, so it is disposed along with the image.
    nameImage->texture()->dispose();
    drop(nameImage);
    drop(nameMarkImg);
}

std::array<rt::Node2D*, 5> HeadDisplay::parts() const
{
    return {isBarShown_ ? lifeBar.get() : nullptr, isBarShown_ ? showLifeOther.get() : nullptr, nameImage.get(),
            nameMarkImg.get(), sprite.get()};
}

void HeadDisplay::place(double x, double y) const
{
    setVisible(true);
    if (nameImage) {
        nameImage->moveTo(x - nameImage->width() / 2, y);
        if (nameMarkImg)
            nameMarkImg->moveTo(nameImage->x() + nameImage->width() + markGap,
                                y + (nameImage->height() - nameMarkImg->height()) / 2);
        // From y 100, a name 20 high puts a free bar of height 10 at 120 and the sprite at 110.
        y += nameImage->height();
    }
    if (isBarShown_) {
        const double left = x - lifeBar->width() / 2;
        y = freeHeight(*lifeBar, left, y);
        lifeBar->moveTo(left, y);
        if (showLifeOther) showLifeOther->moveTo(left - showLifeOther->width(), y - showLifeOther->height() / 2);
        y -= lifeBar->height();
    }
    if (sprite) sprite->moveTo(x, y);
}

void HeadDisplay::setVisible(bool visible) const
{
    for (auto* part : parts())
        if (part) part->setVisible(visible);
}

void HeadDisplay::setAlpha(double alpha) const
{
    for (auto* part : parts())
        if (part) part->setAlpha(alpha);
}

void HeadDisplay::Release()
{
    // place uses lifeBar unchecked while isBarShown_ is true, so the flag must fall before the bar
    // goes.
    hideBar();
    drop(lifeBar);
    drop(showLifeOther);
    releaseName();
}

} // namespace game::world
