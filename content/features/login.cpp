// The ground of the login screen, and the card that a new account leaves among the player's photographs.
#include "content/art/Scenes.h"
#include "content/make/Feature.h"

namespace content {

namespace {

std::vector<Picture> pictures()
{
    return {
        {"pc_login_back0", 2048, 1152, &art::loginGround, {.painting = true}},
        {"login_back0", 1080, 1920, &art::loginGround, {.painting = true}},
        {"singleFiles/account.png", 800, 1280, &art::accountCard, {.painting = true}},
    };
}

} // namespace

extern const Feature login;
const Feature login{.name = "login", .pictures = &pictures};

} // namespace content
