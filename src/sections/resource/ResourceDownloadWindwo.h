// What the player sees while the files of a module are fetched. Its bar shows that something goes on, not how much.
#pragma once

#include "sections/resource/DownloadFrame.h"
#include "utils/DelayCall.h"

namespace game {

class ResourceDownloadWindwo final : public rt::Counted
{
public:
    static constexpr auto NAME = "ResourceDownloadWindwo";
    static ResourceDownloadWindwo& instance() { return rt::singleton<ResourceDownloadWindwo>(); }

    void show(rt::Sprite& contain, const std::string& tip = {});
    void hide(); // unless it is held
    void setHeld(bool isHeld) { isHeld_ = isHeld; }
    void setCurMax(int cur, int max); // downloads: finished, and in all

private:
    friend ResourceDownloadWindwo& rt::singleton<ResourceDownloadWindwo>();
    ResourceDownloadWindwo() = default;

    void onFrame();

    rt::Ref<DownloadFrame> frame_;
    bool isHeld_ = false;
    std::pair<int, int> shown_;
    int climbed_ = 0; // frames
    DelayCall::Key jinDuKey_ = 0;
};

} // namespace game
