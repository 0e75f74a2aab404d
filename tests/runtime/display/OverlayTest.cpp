// What stands above the layers: how a start-up dialog looks there, and who gets a click.
#include "StoredPicture.h"

#include "runtime/app/Driver.h"
#include "runtime/display/Box.h"
#include "runtime/display/Image.h"
#include "runtime/display/Layer2D.h"
#include "runtime/display/NativeText.h"
#include "runtime/display/Overlay.h"
#include "runtime/display/TextField.h"
#include "tests/runtime/app/Mouse.h"

using namespace rt;

namespace {

// Builds a start-up dialog on the overlay's root, above a layer that shows the same painted
// mountains, and compares the whole with a stored picture. Mouse events then go through the
// driver, and the names that the listeners collect tell who took each click. A second test does
// the same with a few overlapping quads, to pin down the rules by which a press finds its node.
constexpr const char* typeface = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf";
constexpr std::uint32_t lacquer = 0x1E110E, gold = 0xA67C3A, paper = 0xF0E0C0, faded = 0xA8937A, vermilion = 0xA83222;

// Mountains in the mist, one ridge behind the other.
Ref<GpuTexture> paintMountains(int width, int height)
{
    const auto bitmap = make<Bitmap>(width, height);
    // Blends each colour byte on its own and returns an opaque colour. The share is clamped, so
    // callers may pass raw distances. Halfway between 0xC98F5C and 0xEBD3A4 the lowest byte is 92
    // + 72 / 2 = 128.
    const auto mix = [](std::uint32_t from, std::uint32_t to, double share) {
        std::uint32_t color = 0xFF000000;
        for (int shift = 0; shift < 24; shift += 8) {
            const double a = from >> shift & 0xFF, b = to >> shift & 0xFF;
            color |= std::uint32_t(a + (b - a) * std::clamp(share, 0.0, 1.0)) << shift;
        }
        return color;
    };
    for (int x = 0; x < width; ++x) {
        std::array<double, 4> ridges;
        for (std::size_t i = 0; i < ridges.size(); ++i) {
            const double at = x * 0.011 * (1 + 0.3 * double(i)) + 2.1 * double(i);
            // y grows downwards, so each further ridge lies lower and nearer: at a height of 320
            // the base lines run from 134 for the first to 269 for the last, and the sines lift or
            // lower them from there.
            ridges[i] = height * (0.42 + 0.14 * double(i) - 0.09 * std::sin(at) - 0.04 * std::abs(std::sin(2.7 * at)));
        }
        for (int y = 0; y < height; ++y) {
            std::uint32_t color = mix(0xC98F5C, 0xEBD3A4, y / (height * 0.5));
            // The share is 1 up to 25 pixels from the centre and 0 from 26 on, which gives a disc
            // with a soft rim one pixel wide.
            const double sun = 26 - std::hypot(x - width * 0.88, y - height * 0.2);
            color = mix(color, 0xD2452C, sun);
            for (std::size_t i = 0; i < ridges.size(); ++i) {
                // Above this line the share in the last mix would be negative and clamp to 0, so
                // skipping changes nothing but the time it takes.
                if (y < ridges[i] - 1) continue;
                const std::uint32_t ink = mix(0x9C8A74, 0x2C3234, double(i) / 3);
                // Mist thickens towards the foot of each ridge. At a height of 320 it begins for
                // the first at y = 1.8 * 60.8 = 109 and is full at 170; for the last it runs from
                // 244 to 305.
                const std::uint32_t misty = mix(ink, 0xE2CDA4, y / (height * 0.19) - 1.8 - 0.74 * double(i));
                // Ridges are laid on from the farthest to the nearest, so the later one covers the
                // earlier; the share grows from 0 to 1 over the one pixel above the ridge, which
                // smooths its edge.
                color = mix(color, misty, y - ridges[i] + 1);
            }
            bitmap->setPixel(x, y, color);
        }
    }
    return GpuTexture::fromBitmap(bitmap, "mountains", "bgra", true);
}

// Adds the node above what the parent already holds, so the order of the calls is the order of the
// drawing. Returning the node with its own type lets callers go on setting it.
template <class T>
Ref<T> put(Sprite& to, double x, double y, const Ref<T>& node)
{
    node->moveTo(x, y);
    to.addChild(node);
    return node;
}

Ref<TextField> write(Sprite& to, const Rect& box, std::string_view text, double size, std::uint32_t color,
                     bool bold = false)
{
    const auto field = make<TextField>(box.width, box.height, text, "", size, color, bold);
    field->setHAlign("center");
    return put(to, box.x, box.y, field);
}

// "Which way shall the game stand?", as it is asked at the first start.
struct Dialog : Counted
{
    explicit Dialog(const Ref<GpuTexture>& picture)
    {
        auto& root = Overlay::instance().root();
        put(root, 0, 0, make<Quad>(960, 640, 0x000000))->setAlpha(0.35);
        // Seven boxes of 7 % black lie on each other, each 2 pixels narrower on every side. At the
        // outer rim one of them shows, near the panel all seven: 1 - 0.93^7, about 40 %.
        for (double spread = 14; spread > 0; spread -= 2) // a soft shadow
            put(*panel, -spread, 6 - spread, make<Box>(600 + 2 * spread, 420 + 2 * spread, 0, 14 + spread))
                ->setAlpha(0.07);
        frame(*panel, {0, 0, 600, 420}, gold, lacquer, 14);
        write(*panel, {0, 22, 600, 50}, "请选择画面方向", 30, paper, true);
        for (const double side : {-1, 1})
            put(*panel, side < 0 ? 150 : 318, 86, make<Quad>(132, 1, gold));
        // Turned by 45 degrees about its top left corner, the square stands on its point from y =
        // 79 to about 93, with its middle on the two lines at 86.
        put(*panel, 300, 79, make<Quad>(10, 10, vermilion))->setRotation(0.7853981633974483);

        // The cuts have the proportions of the small screens, 480 : 300 like 112 : 70 and 202 :
        // 320 like 58 : 92, so the thumbnails are not distorted.
        choice("横屏", "适合电脑", {60, 112, 230, 206}, {112, 70}, picture->cut({0, 0, 480, 300}), true);
        choice("竖屏", "适合手机", {310, 112, 230, 206}, {58, 92}, picture->cut({278, 0, 202, 320}), false);
        button("默认设置", {60, 344, 230, 50}, 0x3A261D, 0x5C4430, paper);
        button("确 定", {310, 344, 230, 50}, vermilion, 0xD06A44, 0xFFF2D8);
        // The panel joins the root last, so that it stands above the dimming quad.
        put(root, 180, 110, panel);
    }

    // The border is a whole box of which the second, 2 pixels smaller on each side, leaves a rim.
    // Its radius shrinks by the same 2, which keeps the rim equally wide around the corners. The
    // box must be larger than 4 and the radius than 2.
    static void frame(Sprite& to, const Rect& box, std::uint32_t border, std::uint32_t color, double radius)
    {
        put(to, box.x, box.y, make<Box>(box.width, box.height, border, radius));
        put(to, box.x + 2, box.y + 2, make<Box>(box.width - 4, box.height - 4, color, radius - 2));
    }
    // The listener sits on the group and not on its parts, and the name given here is what onClick
    // notes down.
    Ref<Sprite> clickable(std::string_view name, const Rect& box)
    {
        const auto node = put(*panel, box.x, box.y, make<Sprite>());
        node->name = name;
        node->addEventListener(Input::click, handler(this, &Dialog::onClick));
        return node;
    }
    void choice(std::string_view name, std::string_view hint, const Rect& box, const Point& screen,
                const Ref<Texture>& thumbnail, bool isChosen)
    {
        // The returned Ref is gone after this statement; the reference stays good because the
        // panel holds the node as its child.
        auto& card = *clickable(name, box);
        frame(card, {0, 0, box.width, box.height}, isChosen ? gold : 0x3A261D, isChosen ? 0x38211A : 0x28180F, 10);
        // Centres the small screen in the card and about y = 68, on whole pixels: 112 x 70 in a
        // card 230 wide begins at (59, 33), 58 x 92 at (86, 22).
        const double x = std::floor((box.width - screen.x) / 2), y = std::floor(68 - screen.y / 2);
        frame(card, {x - 5, y - 5, screen.x + 10, screen.y + 10}, 0x6A5038, 0x0C0706, 6);
        const auto view = put(card, x, y, make<Image>(thumbnail));
        view->setWidth(screen.x);
        view->setHeight(screen.y);
        write(card, {0, 128, box.width, 34}, name, 24, isChosen ? paper : 0xCDB898);
        write(card, {0, 162, box.width, 26}, hint, 16, faded);
        if (!isChosen) return;
        const auto seal = put(card, box.width - 40, 10, make<Sprite>());
        seal->addChild(make<Box>(30, 30, vermilion, 5));
        write(*seal, {0, 0, 30, 30}, "定", 20, 0xFFE9CC);
        seal->setRotation(0.08);
    }
    void button(std::string_view name, const Rect& box, std::uint32_t color, std::uint32_t border,
                std::uint32_t letters)
    {
        auto& button = *clickable(name, box);
        frame(button, {0, 0, box.width, box.height}, border, color, 9);
        write(button, {0, 0, box.width, box.height}, name, 22, letters);
    }
    // One handler serves cards and buttons. The cast to a reference throws if the target is no
    // Node2D.
    void onClick(Event& event) { clicked += dynamic_cast<Node2D&>(*event.target).name + ";"; }

    // Made before the constructor's body runs, which fills it from its first lines on.
    Ref<Sprite> panel = make<Sprite>();
    std::string clicked;
};

struct LayerAndStage : Counted // and those who hear clicks below the overlay
{
    explicit LayerAndStage(const Ref<GpuTexture>& picture)
    {
        const auto image = make<Image>(picture);
        image->setWidth(960);
        image->setHeight(640);
        layer->root()->addChild(image);
        layer->start();
        GpuStage::instance().addEventListener(GpuStage::frame, handler(layer.get(), &Layer2D::render));
        Input::instance().addEventListener(Input::click, handler(this, &LayerAndStage::onClick));
    }
    void onClick() { ++clicks; }
    Ref<Layer2D> layer = make<Layer2D>(make<Sprite>(), GpuStage::instance());
    int clicks = 0;
};

void clickInWindow(int x, int y)
{
    // Both events are merely pushed; the caller has to step the driver before it looks at the
    // result.
    pushButton(SDL_MOUSEBUTTONDOWN, x, y);
    pushButton(SDL_MOUSEBUTTONUP, x, y);
}

} // namespace

TEST(Overlay, AStartUpDialogStandsOverTheLayersAndKeepsItsButtonsInAnyWindow)
{
    Driver driver;
    auto& stage = Stage::instance();
    stage.open({"", 960, 640, true});
    FontBook::instance().setTypeface(typeface);
    GpuStage::instance().requestContext();
    driver.step();
    const auto mountains = paintMountains(480, 320);
    const auto below = make<LayerAndStage>(mountains);
    const auto dialog = make<Dialog>(mountains);
    expectPicture(*GpuStage::instance().capture(1, 1, {}, true), "tests/runtime/display/pictures/dialog.png");

    // The middle of the button: 180 + 310 + 115 = 605 and 110 + 344 + 25 = 479.
    clickInWindow(605, 479); // "确 定"
    driver.step();
    stage.fix();
    stage.setWindow(0, 0, 480, 640); // half the size, between bars above and below
    // The same button at half the size: 605 / 2 = 302 across, and 479 / 2 = 239 below the bar of
    // 160.
    clickInWindow(302, 160 + 239);
    // Seen from the stage this is y = (479 - 160) * 2 = 638, below the panel, which ends at 530.
    // Just the dimming quad lies there, and it has no listener.
    clickInWindow(302, 479); // nothing there any more but the layers
    driver.step();
    EXPECT_EQ(dialog->clicked, "确 定;确 定;");
    EXPECT_EQ(below->clicks, 1);
}

TEST(Overlay, OnlyWhatWantsClicksTakesPresses)
{
    Driver driver;
    Stage::instance().open({"", 200, 100, true});
    FontBook::instance().setTypeface(typeface);
    std::string heard;
    const auto owner = make<Sprite>();
    const auto listen = [&](const std::string& name, EventDispatcher& to) {
        to.addEventListener(Input::click, handler(owner.get(), [&heard, name] { heard += name; }));
    };
    auto& root = Overlay::instance().root();
    const auto below = put(root, 0, 0, make<Quad>(100, 100)), silent = put(root, 0, 0, make<Quad>(200, 100));
    const auto group = put(root, 50, 0, make<Sprite>());
    const auto unseen = put(*group, 0, 0, make<Quad>(20, 20));
    put(*group, 0, 30, make<Quad>(20, 20));
    unseen->setAlpha(0);
    // Doubled in width, the group's quads reach from x = 50 to 90. The presses at 85 would miss
    // them if the scale were ignored.
    group->setScaleX(2);
    listen("stage ", Input::instance());
    listen("below ", *below);
    listen("group ", *group);
    listen("unseen ", *unseen);

    const auto hears = [&](const Point& from, const Point& to) {
        driver.press(from.x, from.y);
        driver.moveTo(to.x, to.y);
        driver.release(to.x, to.y);
        driver.step();
        // Hands over what was heard and empties it, so that each expectation starts afresh.
        return std::exchange(heard, "");
    };
    // An alpha of 0 does not keep a node from being clicked, and the group around it does not hear
    // the click as well.
    EXPECT_EQ(hears({85, 10}, {85, 10}), "unseen ");
    // Pressed on the lower quad, which has no listener, so its group takes the press. The release
    // is in the gap between the two quads, still within the group's bounds.
    EXPECT_EQ(hears({85, 40}, {60, 25}), "group ");
    EXPECT_EQ(hears({85, 60}, {10, 90}), "below ");
    // Released outside the node that took the press, the click is lost; it does not fall through
    // to the stage.
    EXPECT_EQ(hears({10, 10}, {150, 10}), "");
    // Only the silent quad is here, and having no listener it lets the press through.
    EXPECT_EQ(hears({150, 10}, {150, 10}), "stage ");
    group->setVisible(false);
    EXPECT_EQ(hears({85, 10}, {85, 10}), "below ");
    // Adding a child again moves it above its siblings, so it now takes the press before the
    // group.
    root.addChild(below); // on top again
    group->setVisible(true);
    EXPECT_EQ(hears({85, 10}, {85, 10}), "below ");

    const auto field = make<NativeText>(); // above the overlay
    field->setViewport({80, 0, 20, 20});
    field->setOnStage(true);
    // The point lies within the field's viewport, x from 80 to 100, so the field gets the focus
    // and the nodes below it hear nothing.
    EXPECT_EQ(hears({85, 10}, {85, 10}), "");
    EXPECT_TRUE(field->hasFocus());
}
