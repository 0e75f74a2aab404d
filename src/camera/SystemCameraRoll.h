// Saves pictures among the player's photos: one at a time, in the order in which they come.
#pragma once

#include "runtime/media/Picture.h"

#include <deque>

namespace game {

class SystemCameraRoll final : public rt::Counted
{
public:
    static SystemCameraRoll& getInstance() { return rt::singleton<SystemCameraRoll>(); }

    using Done =
        rt::Handler<void(bool isSaved, const rt::Ref<rt::Bitmap>& picture)>; // at once where there are no photos
    void addBitmapData(const rt::Ref<rt::Bitmap>& picture, const Done& done = {});

private:
    friend SystemCameraRoll& rt::singleton<SystemCameraRoll>();
    SystemCameraRoll() = default;

    void saveFirst();
    void endFirst(bool isSaved);

    std::deque<std::pair<rt::Ref<rt::Bitmap>, Done>> queue_;
    bool isSaving_ = false;
};

} // namespace game
