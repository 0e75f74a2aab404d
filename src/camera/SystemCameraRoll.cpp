/*
 * Saves queued pictures singly; each end, good or bad, reports to its callback and starts the
 * next.
 */
#include "camera/SystemCameraRoll.h"

#include "runtime/app/App.h"
#include "runtime/app/Device.h"

namespace game {

void SystemCameraRoll::addBitmapData(const rt::Ref<rt::Bitmap>& picture, const Done& done)
{
    if (!picture) return;
    queue_.emplace_back(picture, done);
    saveFirst();
}

void SystemCameraRoll::saveFirst()
{
    if (queue_.empty() || std::exchange(isSaving_, true)) return;
    if (!rt::attempt([&] { return rt::Device::instance().savePicture(*queue_.front().first); }, false))
        return endFirst(false);
    rt::App::instance().after(0, rt::handler(this, [this] { endFirst(true); }));
}

void SystemCameraRoll::endFirst(bool isSaved)
{
    const auto item = std::move(queue_.front());
    // Queue and flag are settled before the callback runs, so a picture added from within it finds
    // a consistent state and can start at once.
    queue_.pop_front();
    isSaving_ = false;
    rt::guarded("SystemCameraRoll", [&] { item.second(isSaved, item.first); });
    saveFirst();
}

} // namespace game
