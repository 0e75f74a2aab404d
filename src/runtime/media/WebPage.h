// A page above everything else on the stage. So far none can be shown: each load answers with "error", once. Callers
// reload on every error; there is nothing to reload then, so it ends there.
#pragma once

#include "runtime/app/Stage.h"

namespace rt {

class WebPage final : public Counted, public EventDispatcher
{
public:
    static const Key error;                            // data: why, "not supported"
    static const Key locationChanging, locationChange; // for links in the page; cancel() stays where it is

    void setViewport(const Rect& viewport) { viewport_ = viewport; }
    const Rect& viewport() const { return viewport_; }
    void setOnStage(bool onStage) { onStage_ = onStage; }
    bool onStage() const { return onStage_; }

    void loadText(std::string_view html);
    void loadAddress(std::string_view address);
    void reload() {}
    void back() {}
    void dispose(); // silent from now on

private:
    void refuse();

    Rect viewport_;
    bool onStage_ = false;
    std::uint32_t answer_ = 0;
};

} // namespace rt
