// A button on the screen of a level. Each finger counts for itself. Scripts tap it by its name, in the module "Hanld".
#pragma once

#include "runtime/display/Image.h"
#include "world/controls/ButtonBase.h"

namespace game::world {

class Button final : public ButtonBase
{
public:
    static constexpr auto NAME = "Hanld";

    struct Look
    {
        std::string normal, down, charging{}; // while it charges, the first one grows over the last
        int buffType = 0;                     // 0: from the bottom; else from the left
        std::string light{};                  // over it while it is held
    };
    Button(std::string id, const Look& look);
    void Release() override;

    void placeAt(double x, double y, double scale); // its upper left corner
    rt::Rect area() const;                          // in its parent
    void SetLight(double x, double y, double width) const;
    void hideDownLight() const { light_->setVisible(false); }

    bool keep = false; // the level wants it to stay as it has set it

private:
    void redraw() override;
    void drawSwollen(double factor) override;
    void onTouch(const rt::Key& key, const rt::Key& type);

    const rt::Ref<rt::Sprite> body_ = rt::make<rt::Sprite>(), filled_ = rt::make<rt::Sprite>();
    const rt::Ref<rt::Image> normal_, down_, charging_, light_;
    const int buffType_;
};

} // namespace game::world
