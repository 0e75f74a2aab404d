/*
 * Fits a square depth texture to the near part of a camera's view as a light sees it, and switches
 * drawing into that texture and back. Aiming comes first, since the matrix for looking things up
 * is made from the projection and depth it leaves behind. Casters are then drawn between open and
 * close, which share one saved framebuffer and viewport and so cannot be nested.
 */
#include "runtime/scene/ShadowMap.h"

#include <GLES3/gl3.h>
#include <glm/gtc/matrix_transform.hpp>

namespace rt::scene {

const Matrix3D& ShadowMap::aim(const NearShadowMethod& method, const Camera& camera)
{
    // A ball around the covered part keeps its size while the camera turns, so edges of shadows do not crawl.
    const Lens& lens = *camera.lens();
    const double end = lens.near() + (lens.far() - lens.near()) * method.coverage;
    const double half = end / lens.focalLength();
    const Vec3 corner(half * lens.aspectRatio(), half, end);
    // The point on the view axis as far from the eye as from the far corner, but not beyond the
    // far end. With end 100, focal length 2 and aspect 1 the corner is (50, 50, 100): middle is
    // 15000 / 200 = 75, and so is the radius.
    const double middle = std::min(corner.dot(corner) / (2 * end), end);
    const double radius = (corner - Vec3(0, 0, middle)).length();
    const auto center = camera.sceneTransform().transform({0, 0, middle}).xyz();

    Vec3 way = method.light->sceneTransform().transformDirection(method.light->direction);
    way.normalize();
    const glm::dvec3 up = std::abs(way.y) > 0.99 ? glm::dvec3(0, 0, 1) : glm::dvec3(0, 1, 0);
    auto toLight = glm::lookAtLH(glm::dvec3(0), way.length() > 0 ? way.xyz() : glm::dvec3(0, -1, 0), up);
    auto there = glm::dvec3(toLight * glm::dvec4(center, 1));
    // toLight turns without moving, so for one light the grid of texels stays put in the world.
    // Whole steps keep edges from shimmering as the camera moves: with a texel of 2, an x of 7.3
    // becomes 6.
    const double texel = 2 * radius / side;
    there.x = std::floor(there.x / texel) * texel;
    there.y = std::floor(there.y / texel) * texel;

    const double before = 3 * radius; // what stands between the light and the view throws its shadow too
    depth_ = before + 2 * radius;
    projection_ = Matrix3D(glm::orthoLH_NO(there.x - radius, there.x + radius, there.y - radius, there.y + radius,
                                           there.z - radius - before, there.z + radius) *
                           toLight);
    return projection_;
}

glm::dmat4 ShadowMap::fromEye(const Vec3& eye, double epsilon) const
{
    // Turns -1..1 into 0..1 and brings depth nearer to the light by epsilon in world units: 5 in a
    // depth of 2500 is 0.002.
    const auto half = glm::scale(glm::translate(glm::dmat4(1), {0.5, 0.5, 0.5 - epsilon / depth_}), glm::dvec3(0.5));
    return half * projection_.glm() * glm::translate(glm::dmat4(1), eye.xyz());
}

void ShadowMap::open()
{
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before_);
    glGetIntegerv(GL_VIEWPORT, viewport_.data());
    if (!framebuffer_) {
        glGenTextures(1, &texture_);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, texture_);
        glTexStorage2D(GL_TEXTURE_2D, 1, GL_DEPTH_COMPONENT24, side, side);
        // With the comparison on, a lookup gives the lit share instead of a depth, and depth
        // textures may be filtered linearly.
        for (const auto& [parameter, value] : {std::pair{GL_TEXTURE_MIN_FILTER, GL_LINEAR},
                                               {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                               {GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                                               {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE},
                                               {GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE},
                                               {GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL}})
            glTexParameteri(GL_TEXTURE_2D, GLenum(parameter), value);
        glGenFramebuffers(1, &framebuffer_);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture_, 0);
        const GLenum none = GL_NONE;
        glDrawBuffers(1, &none);
        glReadBuffer(GL_NONE);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_);
    glViewport(0, 0, side, side);
    // Clearing obeys the scissor, which would leave old depths outside it.
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_DEPTH_BUFFER_BIT);
    // Surfaces that the light grazes would fall into their own shadow.
    glEnable(GL_POLYGON_OFFSET_FILL);
    glPolygonOffset(3, 4);
}

void ShadowMap::close()
{
    glDisable(GL_POLYGON_OFFSET_FILL);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before_));
    glViewport(viewport_[0], viewport_[1], viewport_[2], viewport_[3]);
}

void ShadowMap::lose()
{
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteTextures(1, &texture_);
    // The zero makes the next open build both anew.
    framebuffer_ = texture_ = 0;
}

} // namespace rt::scene
