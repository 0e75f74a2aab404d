// What a build fixes, what its deployment adds, and the few facts that the start-up settles.
#pragma once

#include "runtime/value/Value.h"

namespace game {

// A layer of the display: a 2D container, or a view of 3D scenes with the place of its camera.
struct LayerRow
{
    std::string_view key;
    bool is3D = false;
    std::uint32_t backColor = 0; // ARGB
    double far = 0, x = 0, y = 0, z = 0;
    bool layeredView = false;
};

// A bitmap font: its description and picture, and the shared UI constant that receives its registered name.
struct FontRow
{
    std::string_view description, picture, key;
    bool isCustom = false; // not prepared at the start
};

class ApplicationConfigure
{
public:
    // --- The build
    static constexpr std::string_view CLIENT_VER = "1.3.4";
    static constexpr std::string_view CLIENT_VER_show = "1.3.4d"; // for the player's eyes
    static constexpr std::string_view BUILD_TIME = "2019/7/19";
    static constexpr std::string_view LANGUAGE_SIMPLIFIED = "simplified", LANGUAGE_TRADITIONAL = "traditional";
    static constexpr std::string_view LOGINT_NORMAL = "normal"; // the login type of the maker's own accounts
    static constexpr std::string_view WEB_LOGIC_PHP = "cb.php";
    static constexpr std::string_view TEXTURE_ATLAS_CFG = "textures/textureAtlasObj/textureAtlas.obj";
    static constexpr int NET_LOADERS = 3;
    static constexpr std::array<std::string_view, 1> outListSrcArr{"kiv_self_all"}; // sources that never update
    static constexpr std::array<LayerRow, 5> VIEWS{{
        // from back to front
        {.key = "mapSprite", .backColor = 0xFF000000},
        {.key = "bottom3D", .is3D = true, .far = 50000, .z = -3500, .layeredView = true},
        {.key = "bottomSprite"},
        {.key = "top3D", .is3D = true, .far = 50000, .z = -3500, .layeredView = true},
        {.key = "topSprite"},
    }};
    static const std::array<FontRow, 18> FONTS;

    static std::string languageName(const std::string& language); // in that language; the key itself when unknown

    // --- The deployment: hosts, and what is agreed with the servers
    static inline std::vector<std::string> GET_SERVER_URLS, RESOURCE_SERVERS; // tried in order
    static inline std::string LOG_PRINT_NET_URL;                              // ends in "?k=", for a random number
    static inline std::string GIFT_CODE_URL;       // ends in "wechatSn/getcode_new.php"; a deployment may have none
    static inline std::string ID_CHECK_URL;        // ends in "idcheck.php"; the same
    static inline std::string BASE64_CHARS_Encode; // 65 signs, in which requests are written
    static inline std::string MD5_CHARS_Encode;    // ends what a request's signature covers
    static inline std::string publicKey;           // of whoever signs configurations

    // From the JSON file that the command line names. Throws, and changes nothing, when something in it is missing.
    static void readServices(const std::string& file);
    static bool isServerGone(); // a server on this machine removes that file when it has to be started anew

    // --- The start-up
    static inline std::string GAME_TYPE = "qmr";
    static inline std::string LANGUAGE{LANGUAGE_SIMPLIFIED};
    static inline std::vector<std::string> languagesSupported{LANGUAGE};
    static inline std::string PLANT_FORM; // "ios", "android", "mac" or "windows"

    enum PlatformType
    {
        MOBILE,
        DESKTOP
    };
    static inline PlatformType PLANT_TYPE = MOBILE;

    // --- The device
    static rt::Value androidInfoObj();   // null where there is no such extension
    static std::string getAndroidType(); // the model in upper case, else ""
};

} // namespace game
