#include "runtime/scene/KeptPoses.h"

#include "runtime/display/GpuStage.h"

#include <GLES3/gl3.h>

namespace rt::scene {

namespace {

constexpr double reach = 6; // pixels around a thing that its smoothed edges depend on
constexpr std::size_t mostPixels = 6 << 20;

bool isPlain(const Material& material)
{
    return !material.isSeeThrough() && !material.isOnTop() && !material.lightPicker && material.methods().empty() &&
           !material.xrayMethod && !material.shadowMethod;
}

double areaOf(const Rect& rect) { return rect.width * rect.height; }

Rect grown(const Rect& rect, double by)
{
    const double left = std::floor(rect.x - by), top = std::floor(rect.y - by);
    return {left, top, std::ceil(rect.right() + by) - left, std::ceil(rect.bottom() + by) - top};
}

Rect shared(const Rect& one, const Rect& other)
{
    const double left = std::max(one.x, other.x), top = std::max(one.y, other.y);
    const double width = std::min(one.right(), other.right()) - left;
    const double height = std::min(one.bottom(), other.bottom()) - top;
    return width > 0 && height > 0 ? Rect{left, top, width, height} : Rect{};
}

Rect around(const Rect& one, const Rect& other)
{
    if (!one.width || !other.width) return one.width ? one : other;
    const double left = std::min(one.x, other.x), top = std::min(one.y, other.y);
    return {left, top, std::max(one.right(), other.right()) - left, std::max(one.bottom(), other.bottom()) - top};
}

std::vector<Rect> without(const Rect& whole, const Rect& hole)
{
    if (!hole.width) return {whole};
    std::vector<Rect> parts{{whole.x, whole.y, whole.width, hole.y - whole.y},
                            {whole.x, hole.bottom(), whole.width, whole.bottom() - hole.bottom()},
                            {whole.x, hole.y, hole.x - whole.x, hole.height},
                            {hole.right(), hole.y, whole.right() - hole.right(), hole.height}};
    std::erase_if(parts, [](const Rect& part) { return part.width <= 0 || part.height <= 0; });
    return parts;
}

void blit(const Rect& from, const Rect& to)
{
    glBlitFramebuffer(GLint(from.x), GLint(from.y), GLint(from.right()), GLint(from.bottom()), GLint(to.x), GLint(to.y),
                      GLint(to.right()), GLint(to.bottom()), GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

} // namespace

void KeptPoses::find(DrawList& list)
{
    found_.clear();
    missing_.clear();
    std::erase_if(things_, [this](Thing& thing) {
        const bool isGone = !thing.mesh.lock();
        if (isGone) drop(thing);
        return isGone;
    });
    struct Look
    {
        Mesh* mesh = nullptr;
        std::vector<Surface> surfaces;
        bool canBeKept = true, isSolid = false;
    };
    std::vector<Look> looks(list.places.size());
    for (const auto* items : {&list.ground, &list.figures, &list.seeThrough})
        for (const DrawList::Item& item : *items) {
            Look& look = looks[item.place];
            const GpuTexture* picture = item.material->picture();
            look.mesh = item.mesh;
            look.canBeKept &= isPlain(*item.material) && (!picture || picture->isDataUploaded()) &&
                              list.places[item.place].firstJointRow != DrawList::none;
            look.isSolid |= items != &list.seeThrough;
            if (look.canBeKept) look.surfaces.emplace_back(item);
        }

    const GpuStage& gpu = GpuStage::instance();
    const Rect stage{0, 0, double(gpu.width()), double(gpu.height())};
    for (std::size_t i = 0; i < looks.size(); ++i) {
        auto& [mesh, surfaces, canBeKept, isSolid] = looks[i];
        if (!mesh || !canBeKept) continue;
        DrawList::Place& place = list.places[i];
        const Rect where = shared(grown(place.seen, 0), stage);
        if (!where.width) continue;
        Rect busy; // where others come near
        for (std::size_t other = 0; other < looks.size(); ++other) {
            const bool isBefore = !looks[other].isSolid && list.places[other].farthest < place.middle;
            if (other != i && looks[other].mesh && !isBefore)
                busy = around(busy, shared(where, grown(list.places[other].seen, reach)));
        }
        if (areaOf(busy) * 2 > areaOf(where)) continue;

        Thing& thing = thingOf(place, *mesh, std::move(surfaces));
        const auto& joints = mesh->skeletonAnimator()->skinningRows();
        auto pose = std::ranges::find(thing.poses, joints, &Pose::joints);
        const bool isKnown = pose != thing.poses.end();
        const Rect drawn = isKnown ? around(busy, pose->busy) : busy;
        const bool isAloneAtLast = isKnown && pose->busy.width && !busy.width;
        if (isKnown && !isAloneAtLast && areaOf(drawn) * 2 < areaOf(where)) {
            for (const Rect& part : without(where, drawn))
                found_.push_back({pose->texture, where, part});
            place.drawn = shared(grown(drawn, drawn.width ? reach : 0), where);
            continue;
        }
        if (!isKnown) {
            if (pixels_ + std::size_t(areaOf(where)) > mostPixels) continue;
            pixels_ += std::size_t(areaOf(where));
            pose = thing.poses.insert(pose, {joints, where, {}});
            glGenTextures(1, &pose->texture);
        }
        pose->busy = busy;
        missing_.push_back({pose->texture, where, where});
    }
}

KeptPoses::Thing& KeptPoses::thingOf(const DrawList::Place& place, Mesh& mesh, std::vector<Surface> surfaces)
{
    auto thing = std::ranges::find(things_, &mesh, [](const Thing& one) { return one.mesh.lock().get(); });
    if (thing == things_.end())
        thing = things_.insert(thing, Thing{.mesh = Ref<Mesh>(&mesh), .surfaces = {}, .poses = {}});
    if (thing->toPicture != place.toPicture || thing->surfaces != surfaces) {
        drop(*thing);
        *thing = {Ref<Mesh>(&mesh), place.toPicture, std::move(surfaces), {}};
    }
    return *thing;
}

// The pictures lie in memory as the target does, which makes them plain copies.
void KeptPoses::copy()
{
    if (found_.empty() && missing_.empty()) return;
    GLint target = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &target);
    if (!framebuffer_) glGenFramebuffers(1, &framebuffer_);
    const auto attach = [this](GLenum role, std::uint32_t texture) {
        glBindFramebuffer(role, framebuffer_);
        glFramebufferTexture2D(role, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    };
    const auto inTarget = [](const Rect& part) {
        return Rect{part.x, GpuStage::instance().height() - part.bottom(), part.width, part.height};
    };
    glDisable(GL_SCISSOR_TEST);
    for (std::uint32_t last = 0; const auto& [texture, where, part] : found_) {
        if (std::exchange(last, texture) != texture) attach(GL_READ_FRAMEBUFFER, texture);
        blit({part.x - where.x, where.bottom() - part.bottom(), part.width, part.height}, inTarget(part));
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, GLuint(target));
    for (const auto& [texture, where, part] : missing_) {
        const GLenum order = GpuStage::instance().pixelOrder();
        glBindTexture(GL_TEXTURE_2D, texture);
        glTexImage2D(GL_TEXTURE_2D, 0, GLint(order), GLsizei(where.width), GLsizei(where.height), 0, order,
                     GL_UNSIGNED_BYTE, nullptr);
        attach(GL_DRAW_FRAMEBUFFER, texture);
        GpuStage::instance().turnRows();
        blit(inTarget(where), {0, 0, where.width, where.height});
    }
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(target));
    glEnable(GL_SCISSOR_TEST);
}

void KeptPoses::drop(Thing& thing)
{
    for (const Pose& pose : thing.poses) {
        glDeleteTextures(1, &pose.texture);
        pixels_ -= std::size_t(areaOf(pose.where));
    }
    thing.poses.clear();
}

void KeptPoses::lose()
{
    for (Thing& thing : things_)
        drop(thing);
    if (framebuffer_) glDeleteFramebuffers(1, &framebuffer_);
    *this = {};
}

} // namespace rt::scene
