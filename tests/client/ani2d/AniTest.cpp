// Animations: what they show at a frame, how they go on, and how they end.
#include "ani2d/AniManager.h"
#include "runtime/display/Quad.h"
#include "tests/client/textures/PictureWorld.h"
#include "tests/runtime/display/StoredPicture.h"
#include "utils/Session.h"

using namespace game;
using rt::array;
using rt::record;
using rt::Value;

namespace {

// Builds one key of a layer: frame, place, scale, turn in radians and alpha. The scale is written
// twice because the format has one for each axis.
Value row(double frame, double x, double y, double scale = 1, double turn = 0, double alpha = 1)
{
    return array({frame, x, y, scale, scale, turn, alpha});
}

struct Theatre : PictureWorld
{
    Theatre() : PictureWorld(300, 60)
    {
        // The atlas has no region for "lost", although every file written by put names it among
        // its pictures. That gives the scene a layer whose picture is missing.
        putAtlas("clips", {{"flag", {0, 0, 24, 12}, red}, {"knob", {30, 0, 6, 6}, green}});
        App.setFrameRate(10);
    }
    // The three userPic lists run in parallel: entry 0 says that "flag" measures 24 x 12.
    void put(const std::string& key, const Value& info, const Value& layers) const
    {
        files.putValue("app/res/public/ani/data/" + key + ".aniObj",
                       record({{"bascInfo", info},
                               {"layerInfo", layers},
                               {"userPic", array({"flag", "knob", "lost"})},
                               {"userPicW", array({24, 6, 10})},
                               {"userPicH", array({12, 6, 10})}}));
    }
    // A flag that crosses its box in ten frames at twice the speed of the stage.
    void putFlag(const std::string& key, const Value& end) const
    {
        // The stage runs at 10 frames a second and the file at 20, so one step moves the animation
        // by two frames. The flag covers 40 in ten frames, hence 4 a frame and 8 a step. The
        // entries of end are added to this and decide how the animation finishes.
        const Value info = record({{"width", 40}, {"height", 40}, {"fps", 20}});
        for (const auto& [name, value] : end.entries())
            info.set(name, value);
        put(key, info,
            array({record({{"name", "cloth"}, {"pic", "flag"}, {"keys", array({row(0, 0, 20), row(10, 40, 20)})}})}));
    }
    void start()
    {
        PictureWorld::start();
        AniManager::init();
    }
    void onComplete(rt::Event& event)
    {
        // Counted before whenComplete is called, so a callback that throws still leaves its
        // completion in the count.
        ++completions;
        if (whenComplete) whenComplete(rt::Ref(dynamic_cast<Ani*>(event.target)));
    }
    // The display holds the animation as well, so a caller may drop the result and the animation
    // plays on.
    rt::Ref<Ani> play(const rt::Key& key, bool isAutoDispose = true)
    {
        const auto ani = AniManager::playAni(key, {}, isAutoDispose);
        ani->addEventListener(Ani::COMPLETE, rt::handler(this, &Theatre::onComplete));
        View::getContainByKey("topSprite")->addChild(ani);
        return ani;
    }

    rt::App& App = rt::App::instance();
    std::function<void(const rt::Ref<Ani>&)> whenComplete;
    int completions = 0;
};

double placeOf(const rt::Ref<Ani>& ani) { return ani->getDisplayObject("cloth")->x(); }

} // namespace

TEST(Ani, ShowsItsLayersAtAnyFrame)
{
    const auto theatre = rt::make<Theatre>();
    const double quarter = std::acos(-1) / 2;
    const Value knob = record({{"pic", "knob"}, {"keys", array({row(0, 12, 0)})}});
    const Value lost = record({{"name", "lost"}, {"pic", "lost"}, {"keys", array({row(0, 5, 35)})}});
    // The cloth has keys at frames 2, 6 and 10. Of the frames shown below, 4 lies halfway between
    // two keys, 6 is on one, and 0 and 12 lie outside them all. The "move" layer has no picture,
    // only a size of 8 x 8, the same as the quads handed to playAni.
    theatre->put(
        "scene", record({{"width", 40}, {"height", 40}, {"fps", 10}, {"downClip", true}}),
        array({record({{"name", "cloth"},
                       {"pic", "flag"},
                       {"keys", array({row(2, 20, 10), row(6, 20, 30, 1, quarter), row(10, 20, 38, 2, 0, 0.5)})},
                       {"layers", array({knob})}}),
               lost, record({{"name", "move"}, {"width", 8}, {"height", 8}, {"keys", array({row(0, 36, 4)})}})}));
    theatre->start();
    std::vector<rt::Ref<rt::Quad>> given;
    std::vector<rt::Ref<Ani>> films;
    for (const double frame : {0, 4, 6, 8, 12}) {
        given.push_back(rt::make<rt::Quad>(8, 8, 0xF0E0C0));
        const auto film = AniManager::playAni("scene", given.back());
        film->gotoAndStop(frame);
        film->setScaleX(1.2);
        // The films stand 60 apart, which leaves room for their width of 48 and puts all five on
        // the stage of 300.
        film->moveTo(double(films.size()) * 60, 10);
        View::getContainByKey("topSprite")->addChild(film);
        films.push_back(film);
    }
    films[0]->resetTexture("flag", Textures::getTextureByColor("Test", blue));
    films[1]->setDisplayObjectExt("cloth", {.scaleX = 0.5, .scaleY = 2, .y = 10});
    films[1]->gotoAndStop(4);
    theatre->driver.step();
    rt::expectPicture(*rt::GpuStage::instance().capture(), "tests/client/ani2d/pictures/scene.png");
    // The box is 40 wide and the film is scaled by 1.2.
    EXPECT_DOUBLE_EQ(films[2]->realWidth(), 48);
    EXPECT_DOUBLE_EQ(films[2]->getDisplayObject("cloth")->rotation(), quarter);
    EXPECT_FALSE(films[2]->getDisplayObject("nobody"));

    // The test still holds the film, so it can be asked after disposal: the quad it was given is
    // free again, its layers are gone and its width is 0.
    AniManager::disposeAni(films[0]);
    EXPECT_FALSE(given[0]->parent());
    EXPECT_FALSE(films[0]->getDisplayObject("cloth"));
    EXPECT_EQ(films[0]->realWidth(), 0);
}

TEST(Ani, LoopsOrEndsAsItsFileSays)
{
    const auto theatre = rt::make<Theatre>();
    theatre->putFlag("endless", record({{"loop", 10}}));
    theatre->putFlag("once", record({{"fpsNum", 10}}));
    theatre->start();
    const auto endless = theatre->play("endless"), once = theatre->play("once"), held = theatre->play("once", false);
    EXPECT_EQ(placeOf(endless), 8); // two frames in
    // Four steps are eight frames, which brings both from frame 2 to frame 10. There the endless
    // one starts again at 0, while the other shows its last key at 40 and has not yet reported its
    // end.
    theatre->driver.step(4);
    EXPECT_EQ(placeOf(endless), 0);
    EXPECT_EQ(placeOf(once), 40);
    EXPECT_EQ(theatre->completions, 0);
    theatre->driver.step(2);
    EXPECT_EQ(placeOf(endless), 16);
    // Both "once" animations carry the counting handler, but only the one that disposes of itself
    // reports completion. The held one keeps its key and stays at its last frame.
    EXPECT_EQ(theatre->completions, 1);
    EXPECT_FALSE(once->aniKey());
    EXPECT_FALSE(once->parent());
    EXPECT_EQ(held->aniKey(), "once");
    EXPECT_EQ(placeOf(held), 40);

    // At 40 frames a second a step is half a frame of the file, so two steps move the flag by 4,
    // from 16 to 20.
    theatre->App.setFrameRate(40); // the same speed in smaller steps
    theatre->driver.step(2);
    EXPECT_EQ(placeOf(endless), 20);
    endless->stop();
    theatre->driver.step(2);
    EXPECT_EQ(placeOf(endless), 20);
    // Frame 5 lies at 20, and two half frames lead to 24.
    endless->gotoAndPlay(5);
    theatre->driver.step(2);
    EXPECT_EQ(placeOf(endless), 24);
    EXPECT_EQ(theatre->completions, 1);
}

TEST(Ani, MayBeReleasedWhileItSaysThatItIsComplete)
{
    const auto theatre = rt::make<Theatre>();
    theatre->putFlag("once", record({{"fpsNum", 10}}));
    theatre->start();
    rt::Ref<Ani> next;
    // Each entry does something awkward inside the COMPLETE event: it disposes of the animation,
    // empties its parent, starts the same file again or throws. Whatever happens, the animation
    // must be released afterwards and its neighbour must go on to its last frame.
    const std::function<void(const rt::Ref<Ani>&)> ends[]{
        [](const auto& ani) { AniManager::disposeAni(ani); },
        [](const auto& ani) { ani->parent()->removeAll(); }, // nobody holds it then
        [&](const auto&) { next = AniManager::playAni("once"); },
        [](const auto&) { throw rt::Error("a screen's own mistake"); },
    };
    for (const auto& end : ends) {
        theatre->completions = 0;
        theatre->whenComplete = end;
        // Only a weak reference is kept, so lock() shows whether anything still holds the
        // animation after it has ended.
        const rt::Weak<Ani> ani = theatre->play("once");
        const auto other = theatre->play("once", false);
        theatre->driver.step(6);
        EXPECT_EQ(theatre->completions, 1);
        EXPECT_FALSE(ani.lock());
        EXPECT_EQ(placeOf(other), 40);
        AniManager::disposeAni(other);
        // Disposing of the same animation a second time must do no harm.
        AniManager::disposeAni(other);
        theatre->play("once").get()->dispose(); // only the display holds it
    }
    // Started in the third round and never put on the display by this test, it must still have
    // ended and given up its key by the time the fourth round is over.
    EXPECT_EQ(next->aniKey(), rt::Key());
}

TEST(Ani, FilesAreKeptForThreeSeconds)
{
    const auto theatre = rt::make<Theatre>();
    theatre->putFlag("gh1", record({{"loop", 10}}));
    theatre->putFlag("jiazaizhong", record({{"loop", 10}}));
    theatre->putFlag("replace_jiazaizhong", record({{"loop", 10}}));
    theatre->start();
    EXPECT_TRUE(AniResource::hasAniKey("gh1"));
    EXPECT_FALSE(AniResource::hasAniKey("gh2"));
    EXPECT_THROW(AniManager::playAni("gh2"), rt::Error);
    const auto one = theatre->play("gh1"), other = theatre->play("gh1");
    // With the file gone from the disk, each later play of "gh1" can succeed only from what is
    // kept in memory.
    std::filesystem::remove(theatre->files.path / "app/res/public/ani/data/gh1.aniObj");
    AniManager::disposeAni(one);
    // Ten steps are one second. For these seven seconds the other animation still uses the file,
    // so it stays.
    theatre->driver.step(70);
    AniManager::disposeAni(theatre->play("gh1"));
    AniManager::disposeAni(other);
    // Two seconds without a user are within the limit, and the play that follows is a new use. The
    // 65 steps after it are 6.5 seconds, so the file is dropped and playing it throws.
    theatre->driver.step(20);
    AniManager::disposeAni(theatre->play("gh1"));
    theatre->driver.step(65);
    EXPECT_THROW(AniManager::playAni("gh1"), rt::Error);

    EXPECT_EQ(theatre->play("jiazaizhong")->aniKey(), "jiazaizhong");
    // With this server chosen, the same request is answered by the file whose key starts with
    // "replace_", and aniKey() gives that key.
    Session::serverIds = {15};
    EXPECT_EQ(theatre->play("jiazaizhong")->aniKey(), "replace_jiazaizhong");
}

TEST(Ani, IsCutAtTheEdgesThatItIsToldAndMayLetGoOfItsFileAtOnce)
{
    const auto theatre = rt::make<Theatre>();
    theatre->putFlag("flag", record({{"loop", 10}, {"rightClip", true}}));
    theatre->start();
    const auto ani = AniManager::aniShow("flag", rt::make<rt::Quad>(1, 1));
    EXPECT_TRUE(ani->showDis());
    EXPECT_EQ(ani->getPicWH("flag"), (rt::Point{24, 12}));
    EXPECT_FALSE(ani->getPicWH("unknown"));
    const auto clip = [&] { return *rt::refCast<rt::Sprite>(ani->childAt(0))->clipRect(); };
    ani->setDownClip(true);
    ani->setUpClip(true);
    ani->setLeftClip(true);
    // The right edge comes from the file and the other three from the calls above, so the clip is
    // exactly the 40 x 40 box.
    EXPECT_EQ(clip(), (rt::Rect{0, 0, 40, 40}));
    ani->setUpClip(false);
    ani->setRightClip(false);
    // An edge that does not cut is moved out by 5000. The top goes to -5000, and a height of 5040
    // keeps the bottom at 40; the left stays at 0, and a width of 5040 opens the right.
    EXPECT_EQ(clip(), (rt::Rect{0, -5000, 5040, 5040}));

    auto data = AniResource::getAniData("flag");
    const rt::Weak<AniData> kept = data;
    AniManager::disposeAni(ani);
    // The reference is moved in and the animation is already disposed of, so nothing here holds
    // the data any longer. With a keeping time of 0 it must be gone at once instead of after three
    // seconds.
    AniResource::returnAniData("flag", std::move(data), 0);
    EXPECT_FALSE(kept.lock());
}
