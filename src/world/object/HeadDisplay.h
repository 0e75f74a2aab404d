// What stands over a fighter's head on the screen: his name, his bar of life, and a sprite of the level's.
#pragma once

#include "runtime/display/Image.h"
#include "runtime/display/Sprite.h"

namespace game {
class Blood;
}

namespace game::world {

class HeadDisplay final : public rt::Counted
{
public:
    HeadDisplay();
    ~HeadDisplay() override;

    // --- The bar is made when it is first shown, and keeps the colour of that time.
    void showBar(rt::Sprite& contain, bool isFriend, const rt::Ref<rt::Texture>& other);
    void hideBar();
    void setLife(double life, double maxLife) const;
    rt::Ref<Blood> lifeBar;
    rt::Ref<rt::Image> showLifeOther; // beside it

    // --- The name. Throws for a title that was made of nothing.
    void showName(const std::string& markup, rt::Sprite& contain);
    void releaseName();
    rt::Ref<rt::Image> nameImage, nameMarkImg; // whoever has a mark for it puts it here

    rt::Ref<rt::Sprite> sprite;

    // --- All of it
    bool isEmpty() const { return !nameImage && !isBarShown_ && !sprite; }
    void place(double x, double y) const;
    void setVisible(bool visible) const;
    void setAlpha(double alpha) const;
    void Release();

private:
    std::array<rt::Node2D*, 5> parts() const; // none in the place of what is not shown

    bool isBarShown_ = false;
};

} // namespace game::world
