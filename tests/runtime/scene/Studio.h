// A view on a stage of its own, and the pictures taken of it.
#pragma once

#include "tests/runtime/display/StoredPicture.h"

#include "runtime/app/Driver.h"
#include "runtime/display/GpuStage.h"
#include "runtime/scene/Mesh.h"
#include "runtime/scene/Shapes.h"
#include "runtime/scene/View.h"

#include <GLES3/gl3.h>

namespace rt::scene {

class Studio : public Counted
{
public:
    explicit Studio(int width = 400, int height = 300, std::uint32_t color = 0xFF303848)
    {
        Stage::instance().open({"", width, height, true});
        auto& stage = GpuStage::instance();
        stage.setSize(width, height);
        stage.requestContext();
        driver.step(1);
        stage.color = color;
        view->setWidth(width);
        view->setHeight(height);
        view->layeredView = true;
        stage.addEventListener(GpuStage::frame, handler(this, &Studio::draw));
    }

    Ref<Mesh> add(const Ref<Geometry>& geometry, const Ref<Material>& material, const Vec3& place = {})
    {
        const auto mesh = make<Mesh>(geometry, material);
        mesh->setPosition(place);
        view->scene()->addChild(mesh);
        return mesh;
    }

    Ref<Bitmap> shoot()
    {
        const auto picture = GpuStage::instance().capture();
        EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
        return picture;
    }

    // Compares with the stored picture of this name.
    Ref<Bitmap> shoot(const std::string& name)
    {
        const auto picture = shoot();
        expectPicture(*picture, "tests/runtime/scene/pictures/" + name + ".png");
        return picture;
    }

    Driver driver;
    const Ref<View> view = make<View>();

private:
    void draw() { view->render(); }
};

// In how many pixels the window shows something else, by more than a shade.
inline int othersInWindow(const Bitmap& picture)
{
    std::vector<std::uint8_t> window(picture.pixels().size());
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glReadPixels(0, 0, picture.width(), picture.height(), GL_RGBA, GL_UNSIGNED_BYTE, window.data());
    int others = 0;
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x) {
            const std::uint8_t* pixel = &window[std::size_t((picture.height() - 1 - y) * picture.width() + x) * 4];
            const std::uint32_t color = picture.pixel(x, y);
            others += std::abs(pixel[0] - int(color >> 16 & 0xFF)) > 1 ||
                      std::abs(pixel[1] - int(color >> 8 & 0xFF)) > 1 || std::abs(pixel[2] - int(color & 0xFF)) > 1;
        }
    return others;
}

// A picture to put on things: rows of one letter a pixel.
inline Ref<Texture> drawn(std::vector<std::string> rows, std::map<char, std::uint32_t> colors, int scale = 1)
{
    const auto bitmap = make<Bitmap>(int(rows[0].size()) * scale, int(rows.size()) * scale);
    for (int y = 0; y < bitmap->height(); ++y)
        for (int x = 0; x < bitmap->width(); ++x)
            bitmap->setPixel(x, y, colors[rows[std::size_t(y / scale)][std::size_t(x / scale)]]);
    return GpuTexture::fromBitmap(bitmap, "drawn", "bgra", true);
}

} // namespace rt::scene
