#include "runtime/scene/KeptPicture.h"

#include "runtime/display/GpuStage.h"

#include <GLES3/gl3.h>

namespace rt::scene {

namespace {

GLint integerOf(GLenum name)
{
    GLint value = 0;
    glGetIntegerv(name, &value);
    return value;
}

} // namespace

void KeptPicture::follow(const View& view, const DrawList& list, const std::vector<DrawList::Item>& items)
{
    hasItems_ = !items.empty() && GpuStage::instance().isSoftware();
    if (!hasItems_) return;
    Sight now = sightOf(view, list, items);
    isSame_ = now == last_;
    isKept_ &= isSame_;
    last_ = std::move(now);
}

// It is kept at its second showing, so a camera that moves pays for no copies.
void KeptPicture::show(const std::function<void()>& draw)
{
    const auto target = std::uint32_t(integerOf(GL_DRAW_FRAMEBUFFER_BINDING));
    draw();
    if (isSame_) keep(target);
}

void KeptPicture::lose()
{
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteTextures(1, &color_);
    glDeleteRenderbuffers(1, &depth_);
    *this = KeptPicture(kind_);
}

KeptPicture::Sight KeptPicture::sightOf(const View& view, const DrawList& list,
                                        const std::vector<DrawList::Item>& items)
{
    const auto& gpu = GpuStage::instance();
    Sight sight{{view.x, gpu.height() - view.y, view.width(), view.height(), gpu.paintScale()},
                view.colorTransform,
                view.backgroundAlpha,
                view.layeredView ? gpu.plainColor().value_or(0) : view.backgroundColor,
                {}};
    for (const DrawList::Item& item : items)
        sight.pieces.push_back({list.places[item.place].toPicture, Surface(item)});
    return sight;
}

// Into pictures that lie in memory as the target does, so that the way back is a plain copy.
void KeptPicture::keep(std::uint32_t target)
{
    glGetIntegerv(GL_VIEWPORT, window_.data());
    const auto& [left, bottom, width, height] = window_;
    if (!framebuffer_) {
        glGenFramebuffers(1, &framebuffer_);
        glGenTextures(1, &color_);
    }
    const GLenum format = GpuStage::instance().pixelOrder();
    glBindTexture(GL_TEXTURE_2D, color_);
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(format), width, height, 0, format, GL_UNSIGNED_BYTE, nullptr);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer_);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color_, 0);
    GpuStage::instance().turnRows();
    if (kind_ == deep) {
        if (!depth_) glGenRenderbuffers(1, &depth_);
        glBindRenderbuffer(GL_RENDERBUFFER, depth_);
        glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
        glFramebufferRenderbuffer(GL_DRAW_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth_);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target);
    copy({left, bottom, left + width, bottom + height}, {0, 0, width, height}, target);
    isKept_ = true;
}

void KeptPicture::copyBack() const
{
    const auto target = std::uint32_t(integerOf(GL_DRAW_FRAMEBUFFER_BINDING));
    const auto& [left, bottom, width, height] = window_;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_);
    copy({0, 0, width, height}, {left, bottom, left + width, bottom + height}, target);
}

void KeptPicture::copy(const Corners& from, const Corners& to, std::uint32_t boundAfter) const
{
    const GLbitfield depth = kind_ == deep ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0;
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(from[0], from[1], from[2], from[3], to[0], to[1], to[2], to[3], GL_COLOR_BUFFER_BIT | depth,
                      GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, boundAfter);
}

} // namespace rt::scene
