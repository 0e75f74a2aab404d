// What the program knows of its device, and what it asks of it.
#include "runtime/app/Device.h"
#include "runtime/app/Driver.h"
#include "runtime/app/Facts.h"
#include "runtime/app/ProgramLock.h"

#include <filesystem>

using namespace rt;

TEST(Device, FactsAreSettingsThatAnotherDeviceReplaces)
{
    auto& facts = Facts::instance();
    EXPECT_EQ(facts.get("system"), "Windows");
    EXPECT_TRUE(facts.becomeLike("android"));
    EXPECT_FALSE(facts.becomeLike("toaster"));
    EXPECT_EQ(facts.get("system"), "Linux");
    EXPECT_EQ(facts.get("touch"), Value(true));
    facts.screenWidth = 1000;
    facts.screenHeight = 500;
    facts.language = "zh-TW";
    Stage::instance().open({.hidden = true});
    EXPECT_EQ(facts.get("screenWidth"), Value(1000));
    EXPECT_EQ(facts.get("usableHeight"), Value(500));
    EXPECT_EQ(facts.get("language"), "zh-TW");
    EXPECT_EQ(facts.get("dpi"), Value(96));
    EXPECT_TRUE(facts.get("weather").isUndefined());
}

TEST(Device, OpensOnlyAddressesOfTheWeb)
{
    Driver driver;
    auto& device = Device::instance();
    EXPECT_TRUE(device.openAddress("HTTPS://example.org/a?b=1&c=%20#d"));
    EXPECT_TRUE(device.openAddress("http://example.org/\"; rm -r '$HOME'\n"));
    for (const auto* refused : {"", "file:///etc/passwd", "javascript:alert(1)", "--help", "httpx://a", "example.org"})
        EXPECT_FALSE(device.openAddress(refused)) << refused;
    EXPECT_EQ(driver.device().openedAddresses,
              (std::vector<std::string>{"HTTPS://example.org/a?b=1&c=%20#d",
                                        "http://example.org/%22;%20rm%20-r%20%27$HOME%27%0A"}));
    EXPECT_FALSE(device.findExtension("com.example.anything"));
}

TEST(Device, OneProgramForEachDataFolder)
{
    const auto file = (std::filesystem::temp_directory_path() / ("lock" + std::to_string(getpid()))).string();
    EXPECT_TRUE(lockForThisProgram(file));
    EXPECT_FALSE(lockForThisProgram(file));
    EXPECT_TRUE(lockForThisProgram(file + "b"));
    std::filesystem::remove(file);
    std::filesystem::remove(file + "b");
}
