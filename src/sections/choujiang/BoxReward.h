// The small card that tells what a box on the board holds. A tap on it closes it.
#pragma once

#include "basic/component/icon/ObjIcon.h"

namespace game {

class BoxReward final : public rt::Counted
{
public:
    static BoxReward& instance() { return rt::singleton<BoxReward>(); }

    void init(rt::Sprite& parent, const rt::Key& module, const rt::Handler<void()>& onClose);
    void reset(const rt::Key& displayId);
    void dispose();
    bool isShow() const { return bool(card_); }

private:
    friend BoxReward& rt::singleton<BoxReward>();
    BoxReward() = default;
    void close();

    rt::Ref<rt::Sprite> card_;
    std::vector<rt::Borrowed<ObjIcon>> icons_;
    rt::Key module_;
    rt::Handler<void()> onClose_;
};

} // namespace game
