// Pictures on the GPU, for 2D and 3D alike.
#pragma once

#include "runtime/media/Bitmap.h"
#include "runtime/value/Bytes.h"
#include "runtime/value/ClassInfo.h"

namespace rt {

class GpuTexture;
class Image;

// What a node shows: a whole picture, a region of one, or a handle of the client that may change what it stands for.
class Texture : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    virtual double width() const = 0; // of the full picture, also while a placeholder stands in
    virtual double height() const = 0;
    virtual GpuTexture* root() const = 0;         // none once disposed
    virtual bool ready() const { return root(); } // a handle on a placeholder says false
    virtual bool repeat() const { return repeat_; }
    virtual void setRepeat(bool repeat) { repeat_ = repeat; }
    virtual void dispose() = 0;

    // Told by every image that starts or stops to show this texture.
    virtual void addImage(Image*) {}
    virtual void dltImage(Image*) {}

    // The part of the root that is drawn, in pixels of the root; where it stands in the full picture; and whether it is
    // stored a quarter turn clockwise.
    struct Region
    {
        Rect source;
        Rect frame; // x and y 0 or negative: the full picture relative to the region's corner
        bool rotated = false;
    };
    virtual Region region() const = 0;
    virtual Ref<Texture> cut(const Rect& region, const std::optional<Rect>& frame = {}, bool rotated = false);

private:
    bool repeat_ = false;
};

// The GPU's own copy.
class GpuTexture final : public Texture
{
public:
    // Bytes of a PNG or JPEG; none for unreadable ones. With async the texture exists at once, transparent, and is
    // decoded by a worker. As a cube, a picture six times as high as wide holds the faces, any other goes on all six.
    static Ref<GpuTexture> fromFile(ByteView bytes, std::string name, bool async = false, bool cube = false);
    static Ref<GpuTexture> fromBitmap(const Ref<Bitmap>& bitmap, std::string name, std::string format = "bgra",
                                      bool keepBitmap = false);
    static Ref<GpuTexture> fromColor(std::uint32_t argb); // 1 x 1
    ~GpuTexture() override;

    double width() const override { return width_; }
    double height() const override { return height_; }
    GpuTexture* root() const override { return disposed_ ? nullptr : const_cast<GpuTexture*>(this); }
    Region region() const override { return {{0, 0, width(), height()}, {0, 0, width(), height()}, false}; }
    void dispose() override;

    const std::string& name() const { return name_; }
    std::uint32_t id() const { return id_; }
    const std::string& format() const
    {
        return format_;
    } // a label for the memory account; the GPU holds 8 bits a channel
    bool isPowerOfTwo() const;
    bool isCube() const { return cube_; }
    bool hasAlpha() const { return hasAlpha_; }
    std::optional<std::uint32_t> color() const { return color_; } // of a texture of one colour
    bool isDisposed() const { return disposed_; }

    // For whoever brings pictures back after the GPU lost them.
    void createBase();
    void upload(const Bitmap& bitmap);
    bool upload(ByteView bytes, bool async = false);
    void clear(std::uint32_t argb);
    bool isDataUploaded() const { return uploaded_; }

    std::uint32_t glName() const { return glName_; } // 0 without a context

    // Set by the client: told once of each texture after its size is known, and once at its end.
    using Ledger = Handler<void(GpuTexture&)>;
    static void setLedger(const Ledger& made, const Ledger& disposed);
    std::string owner;
    double costMemary = 0; // kept for the ledger
    bool isFor3D = false;

private:
    friend class GpuStage;
    GpuTexture() = default;
    template <class T, class... Args>
    friend Ref<T> make(Args&&...);

    std::string name_, format_;
    std::uint32_t id_ = 0, glName_ = 0;
    int width_ = 0, height_ = 0;
    bool cube_ = false, hasAlpha_ = true, uploaded_ = false, disposed_ = false;
    std::optional<std::uint32_t> color_;
    Ref<Bitmap> kept_;
};

class SubTexture : public Texture
{
public:
    SubTexture(const Ref<Texture>& parent, const Rect& region, const std::optional<Rect>& frame = {},
               bool rotated = false)
    {
        init(parent, region, frame, rotated);
    }
    void init(const Ref<Texture>& parent, const Rect& region, const std::optional<Rect>& frame = {},
              bool rotated = false);

    double width() const override { return frame_.width; }
    double height() const override { return frame_.height; }
    GpuTexture* root() const override { return parent_ ? parent_->root() : nullptr; }
    Region region() const override;
    void dispose() override { parent_ = nullptr; }
    const Ref<Texture>& parent() const { return parent_; }

private:
    Ref<Texture> parent_; // never owned
    Rect region_, frame_;
    bool rotated_ = false;
};

} // namespace rt
