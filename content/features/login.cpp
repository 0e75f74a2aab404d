// The ground of the login screen, and the card that a new account leaves among the player's photographs.
#include "content/art/Lettering.h"
#include "content/art/Scenes.h"
#include "content/make/Feature.h"

namespace content {

namespace {

void logo(art::Canvas& canvas) // the sun over the ground
{
    art::seal(canvas, canvas.box().inset(8), "朱印/山河", {.round = true, .wear = 0.4, .ground = art::palette::paper});
}

std::vector<Picture> pictures()
{
    return {
        {"login_logo", 380, 380, &logo},
        {"pc_login_back0", 2048, 1152, &art::loginGround, {.painting = true}},
        {"login_back0", 1080, 1920, &art::loginGround, {.painting = true}},
        {"singleFiles/account.png", 800, 1280, &art::accountCard, {.painting = true}},
    };
}

} // namespace

extern const Feature login;
const Feature login{.name = "login", .pictures = &pictures};

} // namespace content
