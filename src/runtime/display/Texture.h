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
    virtual void setRepeat(bool repeat) { repeat_ = repeat; } // whole textures only
    virtual void dispose() = 0;

    // Told by every image that starts or stops to show this texture.
    virtual void addImage(Image*) {}
    virtual void dltImage(Image*) {}

    // The part of the root that is drawn, in pixels of the root; where it stands in the full picture; and whether it is
    // stored a quarter turn clockwise. A region that was turned twice has a source of negative size.
    struct Region
    {
        Rect source;
        Rect frame; // x and y 0 or negative: the full picture relative to the region's corner
        bool rotated = false;

        Point at(double u, double v) const // 0 to 1 over the upright region, in pixels of the root
        {
            if (rotated) std::swap(u, v), u = 1 - u;
            return {source.x + u * source.width, source.y + v * source.height};
        }
        double width() const { return std::abs(rotated ? source.height : source.width); } // upright
        double height() const { return std::abs(rotated ? source.width : source.height); }
        Rect shareOfFrame() const // where the region stands in the full picture, 0 to 1
        {
            return {-frame.x / frame.width, -frame.y / frame.height, width() / frame.width, height() / frame.height};
        }
    };
    virtual Region region() const = 0;
    virtual Ref<Texture> cut(const Rect& region, const std::optional<Rect>& frame = {}, bool rotated = false);

private:
    bool repeat_ = false;
};

// The GPU's own copy. While the GPU context is lost, textures can be made and used as ever, but have no content.
class GpuTexture final : public Texture
{
public:
    enum class Use
    {
        flat,
        scene, // 3D: accounted apart
        cube   // 3D: a picture six times as high as wide holds the faces (+x -x +y -y +z -z), any other goes on all six
    };
    // Bytes of a PNG or JPEG; none for unreadable ones. With async the texture exists at once, transparent, and is
    // decoded by a worker.
    static Ref<GpuTexture> fromFile(ByteView bytes, std::string name, bool async = false, Use use = Use::flat);
    // With keepBitmap the texture holds on to the pixels and refills itself after a loss. None for an empty bitmap.
    static Ref<GpuTexture> fromBitmap(const Ref<Bitmap>& bitmap, std::string name, std::string format = "bgra",
                                      bool keepBitmap = false, Use use = Use::flat);
    static Ref<GpuTexture> fromColor(std::uint32_t argb, Use use = Use::flat); // 1 x 1
    ~GpuTexture() override { dispose(); }

    static constexpr int largestSide = 4096;

    // For runs that draw few frames or none: files are only decoded before the next one is drawn.
    static inline bool decodesLate = false;

    double width() const override { return width_; } // of a cube: of one face
    double height() const override { return height_; }
    GpuTexture* root() const override { return isDisposed_ ? nullptr : const_cast<GpuTexture*>(this); }
    Region region() const override
    {
        const Rect whole{0, 0, double(width_), double(height_)};
        return {whole, whole, false};
    }
    void dispose() override; // frees the GPU's memory at once

    const std::string& name() const { return name_; }
    std::uint32_t id() const { return id_; }
    // A label for the memory account: the GPU holds 8 bits a channel.
    const std::string& format() const { return format_; }
    bool isPowerOfTwo() const; // the kind that the memory account counts
    bool isCube() const { return use_ == Use::cube; }
    bool hasAlpha() const { return hasAlpha_; }                   // some pixel lets something through
    std::optional<std::uint32_t> color() const { return color_; } // ARGB, of a texture of one colour
    bool isDisposed() const { return isDisposed_; }

    // For whoever brings pictures back after the GPU lost them, or puts others in their place.
    void createBase(); // empty, on the present context
    void upload(const Bitmap& bitmap);
    bool upload(ByteView bytes, bool async = false); // false for unreadable bytes
    void clear(std::uint32_t argb);
    bool isDataUploaded() const { return isUploaded_; }

    std::uint32_t glName() const { return glName_; } // 0 without a context

    // Set by the client: told once of each texture after its size is known, and once at its end.
    using Ledger = Handler<void(GpuTexture&)>;
    static void setLedger(const Ledger& made, const Ledger& disposed);
    Weak<Counted> owner;   // the client's source of textures that made this one
    double costMemary = 0; // kept for the ledger

private:
    friend class GlyphPages;
    friend class GpuStage;
    template <class T, class... Args>
    friend Ref<T> make(Args&&...);

    GpuTexture(std::string name, std::string format, int width, int height, Use use);
    static Ref<GpuTexture> glyphPage(int side);
    static Ref<GpuTexture> target(std::string name, int width, int height); // opaque, for the GPU to draw into
    void enter();                                                           // into the ledger
    void setSize(int width, int height);
    bool createOnGpu();
    void store(const std::uint8_t* pixels) const; // in the GPU's order; none leaves room for them
    void uploadFaces(const Bitmap& bitmap);
    void uploadCoverage(int top, int bottom, ByteView coverage); // rows of a glyph page
    void decodeLater(ByteView bytes);
    void decodeWhenDrawn(ByteView bytes);

    static void decodeAllDue();
    static void loseAll();
    static void refillAll();

    std::string name_, format_;
    std::uint32_t id_ = 0, glName_ = 0, decoding_ = 0;
    int width_ = 0, height_ = 0;
    Use use_;
    bool hasAlpha_ = true, isUploaded_ = false, isEntered_ = false, isDisposed_ = false;
    std::optional<std::uint32_t> color_;
    Ref<Bitmap> kept_;
    Bytes due_; // of a file that is decoded late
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
              bool rotated = false); // again, in place

    double width() const override { return frame_.width; }
    double height() const override { return frame_.height; }
    GpuTexture* root() const override { return parent_ ? parent_->root() : nullptr; }
    Region region() const override;
    void dispose() override { parent_ = nullptr; }
    const Ref<Texture>& parent() const { return parent_; }

private:
    Ref<Texture> parent_; // never disposed from here
    Rect region_, frame_;
    bool rotated_ = false;
};

} // namespace rt
