#include "runtime/display/GpuStage.h"

#include "runtime/app/App.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Input.h"
#include "runtime/media/Picture.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>
#include <SDL.h>

namespace rt {

namespace {
constexpr int longestWait = 1000; // ms, for the pictures of new screens
}

const Key GpuStage::created{"created"}, GpuStage::failed{"failed"}, GpuStage::disposed{"disposed"},
    GpuStage::recreated{"recreated"}, GpuStage::frame{"frame"};

GpuStage& GpuStage::instance() { return singleton<GpuStage>(); }

GpuStage::GpuStage()
{
    roots_.push_back(overlay_);
    overlay_->setStageRoot(true);
    App::instance().addEventListener(App::frame, handler(this, &GpuStage::sendFrame));
    App::instance().setDrawing(handler(this, &GpuStage::drawFrame));
    Stage::instance().addEventListener(Stage::gpuLost, handler(this, &GpuStage::renew));
    Driver::setCapture(handler(this, [this] { return capture(1, 1, {}, true); }));
}

void GpuStage::sendFrame()
{
    for (const auto& root : std::vector(roots_))
        root->sendFrame();
}

int GpuStage::width() const { return width_ ? width_ : Stage::instance().width(); }
int GpuStage::height() const { return height_ ? height_ : Stage::instance().height(); }

void GpuStage::setSize(int width, int height)
{
    width_ = std::max(width, 0);
    height_ = std::max(height, 0);
}

// --- The context

bool GpuStage::isLive() { return Stage::instance().isOpen() && !instance().isLost_; }

bool GpuStage::prepare()
{
    if (!isLive()) return false;
    if (renderer_.isCreated()) return true;
    renderer_.create();
    return true;
}

// With GRAPHICS_CARD in the environment it is used as if it were one, so that tests go that way without one.
bool GpuStage::isSoftware()
{
    if (std::getenv("GRAPHICS_CARD")) return false;
    if (!isSoftware_ && isLive())
        isSoftware_ = std::ranges::any_of(
            std::array{"llvmpipe", "softpipe", "swrast", "SwiftShader"},
            [driver = driver()](const char* name) { return driver.find(name) != std::string::npos; });
    return isSoftware_.value_or(false);
}

std::uint32_t GpuStage::pixelOrder()
{
    constexpr GLenum blueFirst = 0x80E1; // GL_BGRA_EXT
    static const bool canBe = SDL_GL_ExtensionSupported("GL_EXT_texture_format_BGRA8888");
    return canBe && isSoftware() ? blueFirst : GL_RGBA;
}

namespace {
PFNGLFRAMEBUFFERPARAMETERIMESAPROC rowTurner() // none where rows are not to be turned
{
    static const bool canTurn = SDL_GL_ExtensionSupported("GL_MESA_framebuffer_flip_y");
    static void* const turner =
        canTurn && GpuStage::instance().isSoftware() ? SDL_GL_GetProcAddress("glFramebufferParameteriMESA") : nullptr;
    return reinterpret_cast<PFNGLFRAMEBUFFERPARAMETERIMESAPROC>(turner);
}
} // namespace

bool GpuStage::hasTurnedRows() { return rowTurner(); }

void GpuStage::turnRows()
{
    if (const auto turn = rowTurner()) turn(GL_FRAMEBUFFER, GL_FRAMEBUFFER_FLIP_Y_MESA, GL_TRUE);
}

std::string GpuStage::driver() const
{
    if (isLost_) return "Disposed";
    const auto* name = isLive() ? glGetString(GL_RENDERER) : nullptr;
    return name ? reinterpret_cast<const char*>(name) : "";
}

void GpuStage::requestContext()
{
    isRequested_ = true;
    App::instance().after(0, handler(this, &GpuStage::answerRequest));
}

void GpuStage::failNext(int requests) { failures_ = requests; }

void GpuStage::answerRequest()
{
    const bool isRefused = failures_ > 0 && failures_-- > 0;
    const bool isGiven = !isRefused && guarded("GpuStage", [&] { return prepare(); });
    hasContext_ |= isGiven;
    dispatchEvent(isGiven ? created : failed);
}

void GpuStage::lose()
{
    if (!isLive()) return;
    GpuTexture::loseAll();
    renderer_.lose();
    canvas_.free();
    resolved_.free();
    small_.free();
    isLost_ = true;
    dispatchEvent(disposed);
}

void GpuStage::restore()
{
    if (!std::exchange(isLost_, false)) return;
    prepare();
    GlyphPages::instance().upload();
    GpuTexture::refillAll();
    dispatchEvent(recreated);
}

void GpuStage::renew() // the driver has lost everything, but goes on
{
    lose();
    restore();
}

// --- Drawing

void GpuStage::drawFrame()
{
    if (keepsFrame() || !prepare()) return;
    renderer_.lacksPictures = isOnWindow_ = false;
    int across = 0, down = 0;
    SDL_GL_GetDrawableSize(SDL_GL_GetCurrentWindow(), &across, &down);
    const Rect where = Stage::instance().outputRect();
    const bool isWhole = width() == across && height() == down && where == Rect{0, 0, double(across), double(down)};
    const Canvas& canvas = isWhole && isSoftware() ? paintWindow() : paintCanvas(true);
    if (isIncomplete()) return;
    if (!isOnWindow_) {
        glBindFramebuffer(GL_FRAMEBUFFER, 0);
        renderer_.drawCanvas(canvas.color, where, across, down,
                             isWhole ? Renderer2D::Copy::exact : Renderer2D::Copy::smooth);
    }
    Stage::instance().present();
    glBindFramebuffer(GL_FRAMEBUFFER, canvas_.deep); // what is warmed up between frames has to fit its pixels
}

// What is flat and lies before all that is deep goes into the window itself, over a copy of the rest: a software GPU
// wakes all its threads for each target. How many deep drawings there are is known from the last frame, unless other
// screens have opened. When another one comes all the same, the frame is painted anew.
GpuStage::Canvas& GpuStage::paintWindow()
{
    canvas_.fit(width(), height(), 1);
    isForWindow_ = true;
    do {
        isOnWindow_ = isLate_ = false;
        paint(canvas_, true);
        deepBefore_ = deepDrawings_;
    } while (isLate_);
    isForWindow_ = false;
    return canvas_;
}

void GpuStage::awaitPictures()
{
    awaitsUntil_ = App::instance().now() + longestWait;
    deepBefore_ = std::numeric_limits<int>::max(); // how many there will be is not known
}

bool GpuStage::isIncomplete()
{
    if (renderer_.lacksPictures && App::instance().now() < awaitsUntil_) return true;
    awaitsUntil_ = 0;
    return false;
}

void GpuStage::keepFrame(int ms) { keepsUntil_ = ms ? std::max(keepsUntil_, App::instance().now() + ms) : 0; }

bool GpuStage::keepsFrame() const { return App::instance().now() < keepsUntil_; }

void GpuStage::bind(bool withDepth)
{
    deepDrawings_ += withDepth;
    isLate_ |= withDepth && isOnWindow_;
    if (!withDepth && isForWindow_ && deepDrawings_ >= deepBefore_) return bindWindow();
    glBindFramebuffer(GL_FRAMEBUFFER, withDepth || !isSoftware() ? painted_->deep : painted_->flat);
}

void GpuStage::bindWindow()
{
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    if (std::exchange(isOnWindow_, true) || !isCleared_) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, painted_->flat);
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(0, 0, width(), height(), 0, 0, width(), height(), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void GpuStage::setViewport(int left, int bottom, int width, int height, bool withDepth, bool coversAll)
{
    if (painted_) {
        isCleared_ &= !coversAll; // so nothing is copied for it
        bind(withDepth);
        if (!std::exchange(isCleared_, true) && !coversAll) clear();
    }
    const auto at = [this](int pixels) { return GLint(std::lround(pixels * paintScale_)); };
    glViewport(at(left), at(bottom), at(width), at(height));
    glScissor(at(left), at(bottom), at(width), at(height));
}

void GpuStage::coverWith(std::uint32_t color)
{
    cover_ = color;
    isCleared_ = false;
    if (!painted_) clear();
}

void GpuStage::paint(const Canvas& canvas, bool withOverlay)
{
    awaitDecodes(1000 / App::instance().frameRate() / 3); // most pictures need less than what is left of the frame
    GpuTexture::decodeAllDue();                           // last, since whoever hears of a picture may show others
    painted_ = &canvas;
    isCleared_ = false;
    cover_.reset();
    deepDrawings_ = 0;
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.flat);
    if (underlay_->childCount()) renderer_.drawTree(*underlay_, width(), height());
    if (hasContext_ && visible) dispatchEvent(frame);
    if (withOverlay) renderer_.drawTree(*overlay_, width(), height());
    if (!isCleared_) {
        bind(false);
        clear();
    }
    painted_ = nullptr;
}

std::optional<std::uint32_t> GpuStage::plainColor() const
{
    return isCleared_ ? std::nullopt : std::optional(colorBehind());
}

std::uint32_t GpuStage::colorBehind() const
{
    return cover_ ? *cover_ : isRequested_ ? color : Stage::instance().backgroundColor | 0xFF000000;
}

void GpuStage::clear() const
{
    glDisable(GL_SCISSOR_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    const std::uint32_t argb = colorBehind();
    // The screen is opaque: a colour that lets something through lets black through.
    const float alpha = float(argb >> 24) / 255, part = alpha / 255;
    glClearColor(float(argb >> 16 & 0xFF) * part, float(argb >> 8 & 0xFF) * part, float(argb & 0xFF) * part, 1);
    glClear(GL_COLOR_BUFFER_BIT); // each view clears the depth for itself
}

GpuStage::Canvas& GpuStage::paintCanvas(bool withOverlay)
{
    GLint most = 1; // some virtual cards lack the four samples that belong to OpenGL ES 3
    if (!isSoftware()) glGetIntegerv(GL_MAX_SAMPLES, &most);
    canvas_.fit(width(), height(), std::clamp(antiAlias, 1, std::max(most, 1)));
    paint(canvas_, withOverlay);
    Canvas* result = &canvas_;
    if (canvas_.samples > 1) { // the samples of each pixel become one
        resolved_.fit(canvas_.width, canvas_.height, 1);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, canvas_.deep);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolved_.flat);
        glDisable(GL_SCISSOR_TEST);
        glBlitFramebuffer(0, 0, canvas_.width, canvas_.height, 0, 0, canvas_.width, canvas_.height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
        result = &resolved_;
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, result->flat);
    return *result;
}

void GpuStage::Canvas::fit(int newWidth, int newHeight, int newSamples)
{
    if (deep && width == newWidth && height == newHeight && samples == newSamples) return;
    free();
    width = newWidth;
    height = newHeight;
    samples = newSamples;
    const auto reserve = [&](std::uint32_t& buffer, GLenum format) {
        glGenRenderbuffers(1, &buffer);
        glBindRenderbuffer(GL_RENDERBUFFER, buffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, width, height);
    };
    if (samples > 1) {
        reserve(color, GL_RGBA8);
    } else {
        const GLenum order = instance().pixelOrder();
        glGenTextures(1, &color);
        glBindTexture(GL_TEXTURE_2D, color);
        glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), width, height, 0, order, GL_UNSIGNED_BYTE, nullptr);
    }
    reserve(depth, GL_DEPTH24_STENCIL8);
    for (std::uint32_t* framebuffer : {&flat, &deep}) {
        glGenFramebuffers(1, framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, *framebuffer);
        instance().turnRows();
        if (samples > 1)
            glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
        else
            glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color, 0);
    }
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
}

void GpuStage::Canvas::free()
{
    if (!deep) return;
    for (const std::uint32_t framebuffer : {flat, deep})
        glDeleteFramebuffers(1, &framebuffer);
    samples > 1 ? glDeleteRenderbuffers(1, &color) : glDeleteTextures(1, &color);
    glDeleteRenderbuffers(1, &depth);
    deep = 0;
}

// --- Captures

namespace {

// Each pixel is the mean of all that it covers, so small pictures of large ones stay calm. The source has its lowest
// row first.
void shrink(const std::vector<std::uint8_t>& source, int width, int height, Bitmap& target)
{
    const double stepX = double(width) / target.width(), stepY = double(height) / target.height();
    const std::size_t rowLength = std::size_t(width) * 4;
    std::vector<float> row(rowLength);
    for (int y = 0; y < target.height(); ++y) {
        std::ranges::fill(row, 0.0F);
        const double top = y * stepY, bottom = std::min((y + 1) * stepY, double(height));
        for (int from = int(top); from < bottom; ++from) {
            const auto share = float(std::min(bottom, from + 1.0) - std::max(top, double(from)));
            const std::uint8_t* pixels = &source[std::size_t(height - 1 - from) * rowLength];
            for (std::size_t i = 0; i < rowLength; ++i)
                row[i] += share * float(pixels[i]);
        }
        for (int x = 0; x < target.width(); ++x) {
            const double left = x * stepX, right = std::min((x + 1) * stepX, double(width));
            std::array<double, 3> sum{};
            for (int from = int(left); from < right; ++from) {
                const double share = std::min(right, from + 1.0) - std::max(left, double(from));
                for (std::size_t i = 0; i < 3; ++i)
                    sum[i] += share * double(row[std::size_t(from) * 4 + i]);
            }
            std::uint8_t* pixel = &target.pixels()[std::size_t(y * target.width() + x) * 4];
            for (std::size_t i = 0; i < 3; ++i)
                pixel[i] = std::uint8_t(std::min(sum[i] / (stepX * stepY) + 0.5, 255.0));
            pixel[3] = 255;
        }
    }
}

void copyUpright(const std::vector<std::uint8_t>& source, Bitmap& target)
{
    const std::size_t rowLength = std::size_t(target.width()) * 4;
    std::uint8_t* row = target.pixels().data();
    for (std::size_t end = source.size(); end > 0; end -= rowLength, row += rowLength) {
        std::memcpy(row, &source[end - rowLength], rowLength);
        for (std::size_t alpha = 3; alpha < rowLength; alpha += 4)
            row[alpha] = 255;
    }
}

struct Sheet // a texture that is drawn on
{
    Sheet(int width, int height, GLuint given = 0) : width(width), height(height), texture(given)
    {
        if (!given) {
            const GLenum order = GpuStage::instance().pixelOrder();
            glGenTextures(1, &texture);
            glBindTexture(GL_TEXTURE_2D, texture);
            glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), width, height, 0, order, GL_UNSIGNED_BYTE, nullptr);
            own = texture;
        }
        glGenFramebuffers(1, &framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        GpuStage::instance().turnRows();
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    }
    ~Sheet()
    {
        glDeleteFramebuffers(1, &framebuffer);
        glDeleteTextures(1, &own);
    }
    Sheet(const Sheet&) = delete;
    Sheet& operator=(const Sheet&) = delete;

    // It is drawn as the window is: to copy it to another size, a software GPU would first compile programs of its own.
    void show(GLuint picture) const
    {
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        GpuStage::instance().renderer().drawCanvas(picture, {0, 0, double(width), double(height)}, width, height,
                                                   Renderer2D::Copy::toTexture);
    }

    int width, height;
    GLuint texture, framebuffer = 0, own = 0;
};

// Halved again and again and doubled as often, it is out of focus: no letter in it can be guessed.
constexpr int softeningSteps = 2;
void soften(const Sheet& sheet, int steps)
{
    if (steps == 0) return;
    const Sheet half((sheet.width + 1) / 2, (sheet.height + 1) / 2);
    half.show(sheet.texture);
    soften(half, steps - 1);
    sheet.show(half.texture);
}

std::vector<std::uint8_t> readPixels(int width, int height) // of the bound framebuffer, the lowest row first
{
    std::vector<std::uint8_t> pixels(std::size_t(width) * std::size_t(height) * 4);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ROW_LENGTH, 0);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

int scaled(int side, double scale)
{
    return int(std::clamp(std::round(side * finiteOr(scale, 1)), 1.0, double(largestPicture)));
}

} // namespace

Ref<Bitmap> GpuStage::capture(double scaleX, double scaleY, const Ref<Bitmap>& reuse, bool withOverlay)
{
    const int across = scaled(width(), scaleX), down = scaled(height(), scaleY);
    const bool isFit = reuse && reuse->width() == across && reuse->height() == down;
    const Ref<Bitmap> bitmap = isFit ? reuse : make<Bitmap>(across, down, Bitmap::Unfilled{});
    if (!prepare() || width() <= 0 || height() <= 0) {
        bitmap->clear(0xFF000000);
        return bitmap;
    }
    const Canvas& canvas = paintCanvas(withOverlay);
    const auto pixels = readPixels(canvas.width, canvas.height);
    if (across == canvas.width && down == canvas.height)
        copyUpright(pixels, *bitmap);
    else
        shrink(pixels, canvas.width, canvas.height, *bitmap);
    return bitmap;
}

// Not below a half, at which each pixel is still the mean of four: fine patterns would shimmer.
void GpuStage::paintSmall(double scale, bool withOverlay)
{
    paintScale_ = std::clamp(finiteOr(scale, 1), 0.5, 1.0);
    small_.fit(scaled(width(), paintScale_), scaled(height(), paintScale_), 1);
    paint(small_, withOverlay);
    paintScale_ = 1;
}

Ref<Bitmap> GpuStage::sketch(double scale)
{
    if (keepsFrame() || !prepare() || width() <= 0 || height() <= 0) return {};
    renderer_.lacksPictures = false;
    paintSmall(scale, true);
    if (isIncomplete()) return {};
    glBindFramebuffer(GL_READ_FRAMEBUFFER, small_.flat);
    const auto picture = make<Bitmap>(small_.width, small_.height, Bitmap::Unfilled{});
    copyUpright(readPixels(small_.width, small_.height), *picture);
    return picture;
}

Ref<GpuTexture> GpuStage::freeze(double scale, std::string name)
{
    if (!prepare() || width() <= 0 || height() <= 0) return {};
    const int across = scaled(width(), scale), down = scaled(height(), scale);
    paintSmall(scale, false);

    const auto texture = GpuTexture::target(std::move(name), across, down);
    const Sheet whole(across, down, texture->glName());
    whole.show(small_.color); // a texture has its highest row first
    if (across < small_.width) soften(whole, softeningSteps);
    return texture;
}

} // namespace rt
