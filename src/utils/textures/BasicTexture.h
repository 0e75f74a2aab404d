// Where handles come from: one picture, whose GPU texture is made when somebody wants it and the GPU can take it, and
// freed when nobody does. A subclass says what the picture is made from.
#pragma once

#include "utils/textures/DynamicSubTexture.h"

namespace game {

class BasicTexture : public rt::Counted
{
public:
    ~BasicTexture() override { freeBasicTexture(true); } // no handle is left by now, since each holds its source

    // A handle on the whole, or on the part that the key names; none when there is no such part.
    rt::Ref<DynamicSubTexture> getTexture(const rt::Key& requester, const rt::Key& key = {});
    // A handle on a part of what another one shows.
    rt::Ref<DynamicSubTexture> fromTexture(const rt::Ref<DynamicSubTexture>& source, const rt::Rect& region,
                                           const std::optional<rt::Rect>& frame = {}, bool rotated = false);
    void dltTexture(const DynamicSubTexture& texture); // each handle says so at its end

    bool isCreateTexture() const { return bool(texture_); }
    const rt::Ref<rt::GpuTexture>& texture() const { return texture_; }
    // Does nothing when it exists. While the GPU cannot take it, this is done later by itself; by then somebody must
    // still want it, as with restore.
    void initBasicTexture(bool restore = false);
    // False when there is none, or when it is in use and not forced. The handles show the default texture then.
    bool freeBasicTexture(bool force = false);

protected:
    explicit BasicTexture(bool autoFree = false) : autoFree_(autoFree) {}

    struct Place // of a picture in the texture
    {
        rt::Rect region;
        std::optional<rt::Rect> frame;
        bool rotated = false;
    };
    virtual std::optional<Place> placeOf(const rt::Key& key) const = 0;
    virtual rt::Ref<rt::GpuTexture> create() = 0; // none when it cannot be made; the next request tries again
    virtual void onCreated() {}
    virtual bool isWanted() const { return !textures_.empty(); }

private:
    bool canCreateTexture(bool restore);
    void onContext(bool isReady);
    void onState(const rt::Key& state);
    void goOn();
    void show(DynamicSubTexture& handle) const;

    std::vector<DynamicSubTexture*> textures_; // the handles in use
    rt::Ref<rt::GpuTexture> texture_;
    bool autoFree_;
};

} // namespace game
