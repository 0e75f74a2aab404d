#include "sections/mainWindow/otherclass/HalfWinMask.h"

#include "core/Sections.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/Quad.h"
#include "sections/mainWindow/otherclass/LeftEvtMask.h"
#include "sections/progressBar/ProgressBar.h"
#include "sections/worldmap/deitianxia/TopDeiTianXia.h"
#include "utils/textures/TextureRestore.h"
#include "utils/view/View.h"

namespace game {

const rt::Key HalfWinMask::NAME{"HalfWinMask"};

namespace {

constexpr double captureScale = 0.35;
constexpr std::uint32_t hazeColor = 0xFFE2A8; // over the land, which lies calm and warm behind the panel
constexpr double hazeAlpha = 0.34;
constexpr auto mapLayer = "bottom3D", figureLayer = "top3D";

bool isMap(const rt::Ref<Section>& section) { return section && section->name().text() == "worldMap"; }

// For as long as an object of this class lives, the stage shows nothing but the map, under a light haze: that is how
// the still picture is taken. At its end all that it has hidden shows again.
class Posing
{
public:
    Posing()
    {
        if (isLoading_) ProgressBar::instance().hideContain();
        hideWhatPasses();
        for (const auto& section : Sections::curSecVec())
            if (!isMap(section))
                for (const auto& root : {section->bottomSprite(), section->topSprite()})
                    hide(root);
        for (const auto& shade : LeftEvtMask::instance().shades()) // which will lie over the picture and darken it
            hide(shade);
        for (const char* bar : {"TopBar", "BottomBar"}) // which will be drawn above the picture, or not at all
            hide(Sections::getSection(bar)->topSprite());
        hide(Sections::getSection("BottomBar")->bottomSprite()); // the buttons around the map
        View::setRenderState(mapLayer, true);
        View::setRenderState(figureLayer, false);
        TopDeiTianXia::instance().setVisible(false);
        View::getContainByKey("topSprite")->addChild(haze_);
        haze_->setAlpha(hazeAlpha);
    }
    ~Posing()
    {
        haze_->removeFromParent();
        TopDeiTianXia::instance().setVisible(true);
        View::setRenderState(figureLayer, true);
        View::setRenderState(mapLayer, wasMapDrawn_);
        if (isLoading_) ProgressBar::instance().showContain();
        for (const auto& node : hidden_)
            node->setVisible(true);
    }

private:
    // What lies above the layers of all screens: the gate, the guide's hand, flying lines and rewards.
    void hideWhatPasses()
    {
        const auto top = View::getContainByKey("topSprite");
        for (int i = int(sectionTypes); i < top->childCount(); ++i)
            hide(top->childAt(i));
    }
    void hide(const rt::Ref<rt::Node2D>& node)
    {
        if (node && node->visible()) hidden_.emplace_back(node)->setVisible(false);
    }

    const bool wasMapDrawn_ = View::getRenderState(mapLayer), isLoading_ = ProgressBar::instance().show();
    const rt::Ref<rt::Quad> haze_ = rt::make<rt::Quad>(UiBaseConfig::stageW(), UiBaseConfig::stageH(), hazeColor);
    std::vector<rt::Ref<rt::Node2D>> hidden_;
};

} // namespace

// --- Life

void HalfWinMask::initFun()
{
    ModWinBase::initFun();
    View::addContext3DStateChangeHandler(rt::handler(this, &HalfWinMask::onGpu));
}

void HalfWinMask::disposeFun()
{
    ModWinBase::disposeFun();
    View::dltContext3DStateChangeHandler(rt::handler(this, &HalfWinMask::onGpu));
}

void HalfWinMask::setShown(bool isShown)
{
    if (running()) isShown ? show() : hide();
}

// When the graphics card has lost its memory, other pictures are loaded from their files again. This one has no file,
// so it is taken anew, once the textures of the map are back.
void HalfWinMask::onGpu(bool isReady)
{
    if (!isReady) return dropPicture();
    DelayCall::addFrameEvtFun(NAME, rt::handler(this, &HalfWinMask::retake), 1, 2);
}

void HalfWinMask::retake()
{
    if (TextureRestore::isBusy()) return onGpu(true);
    if (!showing()) return;
    capture();
    putPicture();
}

// --- The picture

void HalfWinMask::showFun()
{
    ModWinBase::showFun();
    capture();
    putPicture();
}

void HalfWinMask::hideFun()
{
    dropPicture();
    ModWinBase::hideFun();
}

void HalfWinMask::capture()
{
    dropPicture();
    const Posing posing;
    const auto picture = rt::GpuStage::instance().freeze(captureScale, NAME.text());
    if (!picture) return;
    screenMaskImage_ = rt::make<rt::Image>(picture);
    screenMaskImage_->setWidth(UiBaseConfig::stageW());
    screenMaskImage_->setHeight(UiBaseConfig::stageH());
}

void HalfWinMask::putPicture() const
{
    if (screenMaskImage_) Sections::getSecContian(type()).bottomSprite->addChild(screenMaskImage_);
}

void HalfWinMask::dropPicture()
{
    const auto image = std::exchange(screenMaskImage_, nullptr);
    if (!image) return;
    image->removeFromParent();
    if (image->texture()) image->texture()->dispose();
}

} // namespace game
