// A general on the board of a fight on a grid: his figure on the round base of his side, and his health before it.
#pragma once

#include "basic/component/processbar/Blood.h"
#include "basic/component/text/QmTextfield.h"
#include "basic/fight/GenBase.h"
#include "component/base/BorrowedGroups.h"

#include <deque>

namespace game {

class GridFigure final : public rt::Counted
{
public:
    static constexpr auto NAME = "GridFigure";
    using Vec3 = rt::scene::Vec3;

    // The record says who he is, as it does in other fights.
    static constexpr double scale = 1.75, lean = 38; // away from the camera, which sees him from the side so
    GridFigure(const rt::Ref<rt::scene::Container>& land, rt::Sprite& layer, const rt::Value& record, bool isOwn);
    ~GridFigure() override;
    std::string name() const;

    void standAt(const Vec3& place);
    void goTo(std::deque<Vec3> way); // at a run
    const Vec3& place() const { return place_; }
    const Vec3& goal() const { return way_.empty() ? place_ : way_.back(); }
    const rt::Ref<rt::scene::Container>& body() const { return stand_; } // for effects on him
    rt::Point overHead() const;                                          // on the stage
    void face(const Vec3& point);
    void act(const std::string& action); // once, and he stands again
    void fall();
    void leave(); // he has fallen long ago
    bool hasFallen() const { return fallenMs_ >= 0; }
    bool isBusy() const { return !way_.empty() || isActing_; }

    void setHealth(int health, int full);
    void setTired(bool isTired); // he has acted
    void setGuarded(bool isGuarded);
    struct Hint // over his head, and as much of his bar blinks
    {
        std::string text;
        bool isBad = false;
        int harm = 0;
    };
    void setHint(const Hint& hint);

    void update(double ms);

private:
    void play(const std::string& action, int times, const world::ActionPlay::Callback& callback = {});
    void stand();
    void place(const Vec3& place);
    void placeHint();
    rt::Ref<QmTextfield> addWords(const char* group, const std::string& text, double size, std::uint32_t color);

    const rt::Ref<rt::scene::Container> stand_ = rt::make<rt::scene::Container>();
    const rt::Ref<GenBase> figure_ = rt::make<GenBase>();
    const rt::Ref<rt::Sprite> badge_ = rt::make<rt::Sprite>();
    const rt::Ref<Blood> bar_;
    rt::Ref<rt::scene::Mesh> base_;
    BorrowedGroups marks_;
    rt::Ref<QmTextfield> hint_;
    bool isGuarded_ = false;
    int health_ = 1, full_ = 1, threat_ = 0;
    double threatMs_ = 0;

    Vec3 place_;
    std::deque<Vec3> way_;
    double angle_ = 0, fallenMs_ = -1;
    bool isActing_ = false;
};

} // namespace game
