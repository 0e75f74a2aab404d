#include "sections/login/LoginBack.h"

#include "ani2d/AniManager.h"
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/CoverStage.h"
#include "utils/Channel.h"
#include "utils/textures/Textures.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr auto tallPainting = "login_back0", widePainting = "pc_login_back0";
constexpr double logoHeight = 150, widestTitle = 0.9; // in units of the painting; of the stage

} // namespace

LoginBack::LoginBack() : bkCfgObj_(rt::record({{"basicAniID", tallPainting}, {"basicAniBkID", "login"}})) {}

void LoginBack::init(rt::Sprite& container, int type)
{
    contain_ = rt::Ref<rt::Sprite>(&container);
    choose(type);
    if (ani_) return container.insertChild(ani_, 0);
    if (isLoading_) return;
    const std::string logoUrl(Channel::sourceObj()["logoUrl"].text());
    isLoading_ = !logoUrl.empty() &&
                 Net::addRequest({.address = logoUrl}, NetDataType::BITMAPDATA, rt::handler(this, &LoginBack::onLogo));
    if (!isLoading_) play();
}

void LoginBack::remove()
{
    contain_ = {};
    if (ani_) ani_->removeFromParent();
}

void LoginBack::dispose()
{
    contain_ = {};
    AniManager::disposeAni(std::exchange(ani_, nullptr));
    logoImg_ = nullptr;
}

void LoginBack::choose(int type)
{
    const rt::Value byGame =
        rt::attempt([] { return ConBasicPubBase::instance().getBasicPubKeyVal("loginBack"); }, rt::Value());
    if (byGame.truthy()) bkCfgObj_ = byGame[ApplicationConfigure::GAME_TYPE].orElse(byGame["default"]);

    tmpName_ = tallPainting;
    const rt::Key wanted(bkCfgObj_[type == 0 ? "basicAniID" : "basicAniBkID"].text());
    if (wanted != tmpName_ && !wanted.text().empty() && AniResource::hasAniKey(wanted)) {
        tmpName_ = wanted;
        for (const rt::Value& atlas : bkCfgObj_["resArr"].items())
            Textures::addOneTextureAtlas(rt::toText(atlas[1]));
    }
    if (Ui::isHorVersionClient()) tmpName_ = widePainting;
}

// Without the channel's logo it shows its own.
void LoginBack::onLogo(const NetAnswer& answer)
{
    isLoading_ = false;
    if (!contain_.lock()) return;
    if (answer.picture)
        logoImg_ = rt::make<rt::Image>(rt::GpuTexture::fromBitmap(answer.picture, "logo", "bgra", true));
    play();
}

void LoginBack::play()
{
    if (!AniResource::hasAniKey(tmpName_)) return; // one can log in without it
    AniParam param;
    if (logoImg_) param.image["logo"] = logoImg_;
    ani_ = AniManager::playAni(tmpName_, param);
    fitLogo(coverStage(*ani_, ani_->realWidth(), ani_->realHeight()));
    contain_.lock()->insertChild(ani_, 0);
}

// The stage cuts the painting off, but must not cut the logo or the title, "tmc", in it.
void LoginBack::fitLogo(double scale) const
{
    const auto title = ani_->getDisplayObject("tmc"), reference = title ? title : ani_->getDisplayObject("logo");
    if (!reference) return;
    const double height = std::trunc((title ? title->height() : logoHeight) * scale);
    const double place = std::trunc(reference->localToStage(0, 0).y);
    const double margin = Ui::isHorVersionClient() ? Ui::px(150) : Ui::translateCmToStandardPx(0.8);
    const double fit = title ? std::min(1.0, widestTitle * Ui::stageW() / (title->width() * scale)) : 1;
    const double down = place < margin + 0.6 * height ? std::trunc((margin + 0.5 * height - place) / scale) : 0;
    ani_->setDisplayObjectExt("logo", {.scaleX = fit, .scaleY = fit, .y = down});
}

} // namespace game
