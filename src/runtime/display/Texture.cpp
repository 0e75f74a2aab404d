#include "runtime/display/Texture.h"

#include "runtime/app/Worker.h"
#include "runtime/display/DecodeAhead.h"
#include "runtime/display/GpuStage.h"
#include "runtime/media/Picture.h"

#include <GLES3/gl3.h>
#include <bit>
#include <future>

namespace rt {

namespace {

struct Decoded
{
    Ref<Bitmap> bitmap; // none for an unreadable file
    bool hasAlpha = true;
};

struct Ledgers
{
    GpuTexture::Ledger made, disposed;
    std::vector<GpuTexture*> living; // so that a loss of the context reaches all
    std::uint32_t lastId = 0, lastContent = 0;
    std::unordered_map<std::uint32_t, std::uint32_t> contents; // by the GPU's names
    std::unordered_map<const GpuTexture*, std::future<Decoded>> underWay;
    std::vector<std::pair<Bytes, std::future<Decoded>>> ahead; // by their files
};
Ledgers& ledgers() { return singleton<Ledgers>(); }

bool isFit(int width, int height, GpuTexture::Use use)
{
    const int faces = use == GpuTexture::Use::cube && height == width * 6 ? 6 : 1;
    return std::min(width, height) >= 1 && std::max(width, height / faces) <= GpuTexture::largestSide;
}

bool isAtf(std::string_view name) { return name.ends_with(".atf"); }

bool isOpaque(std::span<const std::uint8_t> pixels)
{
    constexpr std::size_t run = 4096; // without a branch in it, so that the processor takes many pixels at once
    for (std::size_t first = 0; first < pixels.size(); first += run) {
        std::uint32_t all = ~0U, pixel = 0;
        for (std::size_t i = first, end = std::min(first + run, pixels.size()); i < end; i += 4) {
            std::memcpy(&pixel, &pixels[i], 4);
            all &= pixel;
        }
        if (std::bit_cast<std::array<std::uint8_t, 4>>(all)[3] != 255) return false;
    }
    return true;
}

// The GPU blends colours that their alpha was multiplied into. Each is rounded to the nearest.
void premultiply(std::span<std::uint8_t> pixels)
{
    constexpr std::uint32_t redAndBlue = 0x00FF00FF, halves = 0x00800080;
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        std::uint32_t pixel = 0;
        std::memcpy(&pixel, &pixels[i], 4);
        const std::uint32_t alpha = pixel >> 24;
        const std::uint32_t sides = (pixel & redAndBlue) * alpha + halves, green = (pixel >> 8 & 0xFF) * alpha + 128;
        pixel = (pixel & 0xFF000000) | ((sides + (sides >> 8 & redAndBlue)) >> 8 & redAndBlue) |
                ((green + (green >> 8)) & 0xFF00);
        std::memcpy(&pixels[i], &pixel, 4);
    }
}

void swapRedAndBlue(std::span<std::uint8_t> pixels)
{
    for (std::size_t i = 0; i < pixels.size(); i += 4) {
        std::uint32_t pixel = 0;
        std::memcpy(&pixel, &pixels[i], 4);
        pixel = (pixel & 0xFF00FF00) | (pixel >> 16 & 0xFF) | (pixel & 0xFF) << 16;
        std::memcpy(&pixels[i], &pixel, 4);
    }
}

Bytes premultiplied(std::span<const std::uint8_t> pixels)
{
    Bytes result(pixels.begin(), pixels.end());
    premultiply(result);
    return result;
}

bool hasRedFirst() { return GpuStage::instance().pixelOrder() == GL_RGBA; }

void makeFit(std::span<std::uint8_t> pixels, bool hasAlpha, bool isRedFirst)
{
    if (hasAlpha) premultiply(pixels);
    if (!isRedFirst) swapRedAndBlue(pixels);
}

// By a worker, and made fit for the GPU there.
std::future<Decoded> decodeBeside(Bytes file, bool isFlat)
{
    static auto& workers = *new Worker(Worker::Jobs::brief, std::thread::hardware_concurrency());
    // Nobody else knows the bitmap yet, so the worker may count it. Its one reference then changes hands.
    const auto job =
        std::make_shared<std::packaged_task<Decoded()>>([isFlat, isRedFirst = hasRedFirst(), file = std::move(file)] {
            Decoded made;
            guarded("Texture", [&] { made.bitmap = decodeNow(file); }); // there may be no memory for it
            if (!made.bitmap || !isFlat) return made;
            made.hasAlpha = !isOpaque(made.bitmap->pixels());
            makeFit(made.bitmap->pixels(), made.hasAlpha, isRedFirst);
            return made;
        });
    workers.add([job] { (*job)(); });
    return job->get_future();
}

} // namespace

void decodeAhead(ByteView file)
{
    Bytes bytes(file.begin(), file.end());
    auto decoded = decodeBeside(bytes, true);
    ledgers().ahead.emplace_back(std::move(bytes), std::move(decoded));
}

void endDecodingAhead() { ledgers().ahead.clear(); }

std::uint32_t contentOf(std::uint32_t glName)
{
    const auto known = ledgers().contents.find(glName);
    return known == ledgers().contents.end() ? 0 : known->second;
}

// --- Texture

const ClassInfo& Texture::classInfo()
{
    static const auto info = describe<Texture>("Texture")
                                 .property("width", &Texture::width)
                                 .property("height", &Texture::height)
                                 .property("repeat", &Texture::repeat, &Texture::setRepeat);
    return info;
}

Ref<Texture> Texture::cut(const Rect& region, const std::optional<Rect>& frame, bool rotated)
{
    return make<SubTexture>(Ref<Texture>(this), region, frame, rotated);
}

// --- GpuTexture: made and ended

GpuTexture::GpuTexture(std::string name, std::string format, int width, int height, Use use)
    : name_(std::move(name)),
      format_(std::move(format)),
      id_(++ledgers().lastId),
      use_(use)
{
    setSize(width, height);
    ledgers().living.push_back(this);
}

Ref<GpuTexture> GpuTexture::fromFile(ByteView bytes, std::string name, bool async, Use use)
{
    const auto size = pictureSize(bytes);
    if (!isFit(size.width, size.height, use)) return {};
    constexpr std::size_t small = 8192; // bytes, which take no longer than it takes to hand them over
    const bool isNow = !async && (GpuStage::instance().isDrawing() || (!decodesLate && bytes.size() < small));
    const auto bitmap = isNow ? decodeNow(bytes) : Ref<Bitmap>();
    if (isNow && !bitmap) return {};

    const char* format = !isAtf(name) ? "bgra" : size.hasAlpha ? "compressedAlpha" : "compressed";
    const auto texture = make<GpuTexture>(std::move(name), format, size.width, size.height, use);
    if (bitmap)
        texture->upload(*bitmap);
    else if (async)
        texture->decodeLater(bytes);
    else
        texture->decodeWhenDrawn(bytes);
    texture->enter();
    return texture;
}

Ref<GpuTexture> GpuTexture::fromBitmap(const Ref<Bitmap>& bitmap, std::string name, std::string format, bool keepBitmap,
                                       Use use)
{
    if (!bitmap || !isFit(bitmap->width(), bitmap->height(), use)) return {};
    const auto texture = make<GpuTexture>(std::move(name), std::move(format), bitmap->width(), bitmap->height(), use);
    if (keepBitmap) texture->kept_ = bitmap;
    texture->upload(*bitmap);
    texture->enter();
    return texture;
}

Ref<GpuTexture> GpuTexture::fromColor(std::uint32_t argb, Use use)
{
    const auto texture = make<GpuTexture>("", "bgraPacked4444", 1, 1, use);
    texture->clear(argb);
    texture->enter();
    return texture;
}

Ref<GpuTexture> GpuTexture::glyphPage(int side)
{
    // The account has no entry for one byte a pixel; this is the nearest.
    const auto page = make<GpuTexture>("glyphs", "compressed", side, side, Use::flat);
    page->enter();
    return page;
}

Ref<GpuTexture> GpuTexture::target(std::string name, int width, int height)
{
    const auto texture = make<GpuTexture>(std::move(name), "bgra", width, height, Use::flat);
    texture->hasAlpha_ = false;
    texture->isUploaded_ = texture->createOnGpu();
    if (texture->isUploaded_) texture->store(nullptr);
    texture->enter();
    return texture;
}

void GpuTexture::dispose()
{
    if (std::exchange(isDisposed_, true)) return;
    std::erase(ledgers().living, this);
    if (decoding_) cancelDecode(std::exchange(decoding_, 0));
    if (glName_ && GpuStage::isLive()) glDeleteTextures(1, &glName_);
    glName_ = 0;
    isUploaded_ = false;
    kept_ = nullptr;
    due_ = Bytes();
    ledgers().underWay.erase(this);
    if (isEntered_) guarded("Texture", [&] { ledgers().disposed(*this); });
}

void GpuTexture::setLedger(const Ledger& made, const Ledger& disposed)
{
    ledgers().made = made;
    ledgers().disposed = disposed;
}

void GpuTexture::enter()
{
    isEntered_ = true;
    guarded("Texture", [&] { ledgers().made(*this); });
}

bool GpuTexture::isPowerOfTwo() const
{
    const auto isPower = [](int side) { return (side & (side - 1)) == 0; };
    return isAtf(name_) || (isPower(width_) && isPower(height_));
}

// --- Content

void GpuTexture::setSize(int width, int height)
{
    width_ = width;
    height_ = height;
    if (!isCube()) return;
    if (height == width * 6) height_ = width;
    width_ = height_ = std::min(width_, height_); // faces are square
}

bool GpuTexture::createOnGpu()
{
    isUploaded_ = false;
    color_.reset();
    due_ = Bytes();
    ledgers().underWay.erase(this);
    if (isDisposed_ || !GpuStage::isLive()) return false;
    const GLenum target = isCube() ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    if (!glName_) glGenTextures(1, &glName_);
    ledgers().contents[glName_] = ++ledgers().lastContent;
    glBindTexture(target, glName_);
    for (const auto& [parameter, value] : {std::pair{GL_TEXTURE_MIN_FILTER, GL_LINEAR},
                                           {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                           {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                                           {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE}})
        glTexParameteri(target, GLenum(parameter), value);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    return true;
}

void GpuTexture::createBase()
{
    clear(0);
    isUploaded_ = false;
}

void GpuTexture::clear(std::uint32_t argb)
{
    hasAlpha_ = argb >> 24 != 255;
    const bool isCreated = createOnGpu();
    color_ = argb;
    if (!isCreated) return;
    const std::array<std::uint8_t, 4> color{std::uint8_t(argb >> 16), std::uint8_t(argb >> 8), std::uint8_t(argb),
                                            std::uint8_t(argb >> 24)};
    const Bytes pixel = premultiplied(color);
    const int faces = isCube() ? 6 : 1;
    for (int face = 0; face < faces; ++face) // one pixel looks like any number of its colour
        glTexImage2D(isCube() ? GLenum(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face) : GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0,
                     GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
    isUploaded_ = true;
}

void GpuTexture::upload(const Bitmap& bitmap)
{
    if (isDisposed_ || !bitmap.width() || !bitmap.height()) return;
    if (decoding_) cancelDecode(std::exchange(decoding_, 0));
    setSize(bitmap.width(), bitmap.height());
    hasAlpha_ = !isOpaque(bitmap.pixels());
    if (!createOnGpu()) return;
    if (isCube()) {
        uploadFaces(bitmap);
    } else {
        Bytes converted;
        if (hasAlpha_ || !hasRedFirst()) converted.assign(bitmap.pixels().begin(), bitmap.pixels().end());
        makeFit(converted, hasAlpha_, hasRedFirst());
        store(converted.empty() ? bitmap.pixels().data() : converted.data());
    }
    isUploaded_ = true;
}

void GpuTexture::store(const std::uint8_t* pixels) const
{
    const GLenum order = GpuStage::instance().pixelOrder();
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), width_, height_, 0, order, GL_UNSIGNED_BYTE, pixels);
}

void GpuTexture::uploadFaces(const Bitmap& bitmap)
{
    const bool isStrip = bitmap.height() == bitmap.width() * 6;
    Bytes pixels;
    if (isStrip) {
        pixels = premultiplied(bitmap.pixels());
    } else {
        Bitmap face(width_, height_);
        face.draw(bitmap, double(width_) / bitmap.width(), double(height_) / bitmap.height(), 0, 0);
        pixels = premultiplied(face.pixels());
    }
    const std::size_t length = std::size_t(width_) * std::size_t(height_) * 4;
    for (unsigned face = 0; face < 6; ++face)
        glTexImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixels.data() + (isStrip ? face * length : 0));
}

bool GpuTexture::upload(ByteView bytes, bool async)
{
    if (async) {
        if (!pictureSize(bytes).width) return false;
        decodeLater(bytes);
        return true;
    }
    const auto bitmap = decodeNow(bytes);
    if (bitmap) upload(*bitmap);
    return bool(bitmap);
}

void GpuTexture::decodeLater(ByteView bytes)
{
    if (decoding_) cancelDecode(decoding_);
    clear(0);
    isUploaded_ = false;
    decoding_ = decode(bytes, handler(this, [this](const Ref<Bitmap>& bitmap) {
                           decoding_ = 0;
                           if (bitmap) return upload(*bitmap);
                           isUploaded_ = true; // nothing else will come
                           note("Texture", "unreadable picture: " + name_);
                       }));
}

void GpuTexture::decodeWhenDrawn(ByteView bytes)
{
    hasAlpha_ = pictureSize(bytes).hasAlpha;
    isUploaded_ = createOnGpu();
    if (!isUploaded_) return;
    auto& ahead = ledgers().ahead;
    const auto decoded =
        std::ranges::find_if(ahead, [&](const auto& one) { return !isCube() && std::ranges::equal(one.first, bytes); });
    if (decoded != ahead.end()) {
        ledgers().underWay.emplace(this, std::move(decoded->second));
        ahead.erase(decoded);
        return;
    }
    due_.assign(bytes.begin(), bytes.end());
    if (!decodesLate) ledgers().underWay.emplace(this, decodeBeside(std::exchange(due_, {}), !isCube()));
}

void GpuTexture::decodeAllDue()
{
    constexpr std::size_t ahead = 16; // all of them would take too much memory
    auto& underWay = ledgers().underWay;
    std::vector<GpuTexture*> due;
    std::ranges::copy_if(ledgers().living, std::back_inserter(due),
                         [&](GpuTexture* one) { return !one->due_.empty() || underWay.contains(one); });
    for (std::size_t i = 0, begun = 0; i < due.size(); ++i) {
        for (; begun < std::min(i + ahead, due.size()); ++begun)
            if (GpuTexture& next = *due[begun]; !next.due_.empty())
                underWay.emplace(&next, decodeBeside(std::exchange(next.due_, {}), !next.isCube()));
        GpuTexture& texture = *due[i];
        const auto [bitmap, hasAlpha] = underWay.extract(&texture).mapped().get();
        if (!bitmap) {
            texture.clear(0);
            report("Texture", Error("unreadable picture: " + texture.name_));
        } else if (texture.isCube()) {
            texture.upload(*bitmap);
        } else {
            texture.hasAlpha_ = hasAlpha;
            texture.isUploaded_ = texture.createOnGpu();
            if (texture.isUploaded_) texture.store(bitmap->pixels().data());
        }
    }
}

void GpuTexture::uploadCoverage(int top, int bottom, ByteView coverage)
{
    if (!glName_) {
        if (!createOnGpu()) return;
        // Read as white: all four channels are the coverage, as a premultiplied colour has it.
        for (const GLenum channel :
             {GL_TEXTURE_SWIZZLE_R, GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
            glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, width_, height_, 0, GL_RED, GL_UNSIGNED_BYTE, coverage.data());
        isUploaded_ = true;
        return;
    }
    glBindTexture(GL_TEXTURE_2D, glName_);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, width_, bottom - top, GL_RED, GL_UNSIGNED_BYTE,
                    coverage.data() + std::size_t(top) * std::size_t(width_));
}

// --- Loss of the context

void GpuTexture::loseAll()
{
    ledgers().underWay.clear();
    for (GpuTexture* texture : ledgers().living) {
        if (texture->glName_) glDeleteTextures(1, &texture->glName_);
        texture->glName_ = 0;
        texture->due_ = Bytes();
        texture->isUploaded_ = false;
    }
}

void GpuTexture::refillAll()
{
    for (GpuTexture* texture : ledgers().living) {
        if (texture->kept_)
            texture->upload(*texture->kept_);
        else if (const auto color = texture->color_)
            texture->clear(*color);
    }
}

// --- SubTexture

void SubTexture::init(const Ref<Texture>& parent, const Rect& region, const std::optional<Rect>& frame, bool rotated)
{
    parent_ = parent;
    region_ = region;
    frame_ = frame.value_or(Rect{0, 0, region.width, region.height});
    rotated_ = rotated;
}

Texture::Region SubTexture::region() const
{
    const Region own{region_, frame_, rotated_};
    if (!parent_) return own;
    const Region outer = parent_->region();
    const auto inRoot = [&](double u, double v) {
        const Point inner = own.at(u, v);
        return outer.at(inner.x / outer.width(), inner.y / outer.height());
    };
    const Point first = inRoot(0, 0), last = inRoot(1, 1);
    if (outer.rotated == rotated_) return {{first.x, first.y, last.x - first.x, last.y - first.y}, frame_, false};
    return {{last.x, first.y, first.x - last.x, last.y - first.y}, frame_, true};
}

} // namespace rt
