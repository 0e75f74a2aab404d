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

bool KeptPicture::isKept(const View& view, const DrawList& list)
{
    if (list.backdrop.empty() || !GpuStage::instance().isSoftware()) return false;
    Sight now = sightOf(view, list);
    isSame_ = now == last_;
    isKept_ &= isSame_;
    last_ = std::move(now);
    return isKept_;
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
    *this = {};
}

KeptPicture::Sight KeptPicture::sightOf(const View& view, const DrawList& list)
{
    Sight sight{
        {view.x, view.y, view.width(), view.height(), GpuStage::instance().paintScale()}, view.colorTransform, {}};
    for (const DrawList::Item& item : list.backdrop) {
        const GpuTexture* picture = item.material->picture();
        sight.pieces.push_back({item.mesh, list.places[item.place].toPicture, item.mesh->uvRect, item.material->alpha,
                                picture ? picture->id() : item.material->plainColor(),
                                picture && picture->isDataUploaded(), item.material->methods()});
    }
    return sight;
}

// Into a picture that lies in memory as the target does, so that the way back is a plain copy.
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

void KeptPicture::copy(const Corners& from, const Corners& to, std::uint32_t boundAfter)
{
    glDisable(GL_SCISSOR_TEST);
    glBlitFramebuffer(from[0], from[1], from[2], from[3], to[0], to[1], to[2], to[3], GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, boundAfter);
}

} // namespace rt::scene
