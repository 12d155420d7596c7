/*
 * Pins down helpers that turn numbers, durations, dates and hunt positions into what the interface
 * shows. The tests compare results with literal values, and separators depend on the current
 * language, which one test switches half-way. Time checks answer with small status codes, so the
 * expectations also record what each code stands for.
 */
#include "game/ui/InterfaceFixture.h"
#include "net/game/CNetworkManager.h"
#include "ui/controls/UIUtility.h"

using namespace archery;
using namespace archery::UIUtility;
using UIUtilityTest = InterfaceTest;

TEST_F(UIUtilityTest, NumbersAreShortAndInThePlayersLanguage) {
    // The unit is chosen before rounding: 999,999 still counts in thousands, and 999.999 rounds to
    // 1000K instead of becoming 1M. The negative number stays unshortened.
    const std::pair<int64_t, const char*> shortened[] = {{-5000, "-5000"},     {999, "999"},       {1000, "1K"},
                                                         {1500, "1.5K"},       {999'999, "1000K"}, {2'340'000, "2.3M"},
                                                         {4'000'000'000, "4B"}};
    for (const auto& [number, text] : shortened) EXPECT_EQ(NumToString(number), text);
    // With a limit of four digits, a larger number is shown as the highest one that fits.
    EXPECT_EQ(NumToString(123456, 4, true), "9,999");
    EXPECT_EQ(GetNumberChange(1234567), "1,234,567");
    EXPECT_EQ(GetNumberChange(std::nan(""), "0.#"), "0");
    EXPECT_EQ(GetPercent(24.25f, "0.#"), "24.3%");
    EXPECT_EQ(GetSortName(12), "0000000012");
    Localization::Instance().setLanguage("German");
    EXPECT_EQ(GetNumberChange(1234567), "1.234.567");
    EXPECT_EQ(GetWeight(82.5f, true), "82,5 kg");
    // German puts a no-break space before the percent sign, so an ordinary space would not compare
    // equal.
    EXPECT_EQ(GetPercent(24.25f, "0.#"), "24,3\u00A0%");
}

TEST_F(UIUtilityTest, LengthsOfTimeHaveTwoUnits) {
    // Smaller remainders are cut off, not rounded: 90001 is one day, one hour and a second that is
    // dropped, and 59.9 gives 0:59.
    const std::pair<double, const char*> lengths[] = {{90001, "1d 1h"}, {86400, "1d"}, {3600, "1h"},  {3630, "1h"},
                                                      {3660, "1h 1m"},  {61, "1:01"},  {120, "2:00"}, {59.9, "0:59"}};
    for (const auto& [seconds, text] : lengths) EXPECT_EQ(GetTimeString(seconds), text) << seconds;
}

TEST_F(UIUtilityTest, TimeWindowsIncludeTheirEnds) {
    const DateTime day = DateTime::fromParts(2026, 5, 1), next = DateTime::fromParts(2026, 5, 2);
    EXPECT_EQ(CheckTime(day, next, day), 0);
    EXPECT_EQ(CheckTime(day, next, next), 0);
    EXPECT_EQ(CheckTime("2026-05-01", "2026-05-02", next + TimeSpan::seconds(1)), 1);
    // Text that is no date has its own code, -2 here and 999 from CheckTimeNow, apart from the
    // codes for early and late.
    EXPECT_EQ(CheckTime("soon", "2026-05-02", day), -2);
    EXPECT_EQ(CheckTimeNow("never"), 999);
    EXPECT_EQ(CheckTimeNow("2020-01-01"), -1);

    // Puts the start the given minutes before server time, with a 60-minute period that is open
    // for its first 10. So 5 is open, 30 is closed, 65 is 5 minutes into the second period, and -1
    // has not started.
    const auto openAfter = [](double minutes) {
        return CheckIntervalTimeMin(CNetworkManager::Instance().ServerTime() - TimeSpan::seconds(minutes * 60), 60, 10);
    };
    EXPECT_EQ(openAfter(-1), -1);
    EXPECT_EQ(openAfter(5), 0);
    EXPECT_EQ(openAfter(9.4), 0);
    EXPECT_EQ(openAfter(9.6), 1) << "rounded to whole minutes";
    EXPECT_EQ(openAfter(30), 1);
    EXPECT_EQ(openAfter(65), 0);
}

TEST_F(UIUtilityTest, CopyWithoutTheComponentIsNotKept) {
    const SceneObject* original = SceneObject::create("original");
    SceneObject* host = SceneObject::create("host");
    EXPECT_EQ(CreateObject<UILabel>(original, host), nullptr);
    EXPECT_EQ(host->childCount(), 0);
}

TEST_F(UIUtilityTest, PointsInTheHuntAreConvertedToInterfacePositions) {
    Camera* eye = SceneObject::create("eye")->addComponent<Camera>();
    // At 90 degrees the view reaches as far up as it is deep, so at depth 10 a height of 5 is
    // half-way from the centre to the top, or 0.75 of the screen.
    eye->fieldOfView = 90;
    Camera::s_screenAspect = UIRoot::screenSize().x / UIRoot::screenSize().y;
    Vec3 place, seen;
    EXPECT_TRUE(Get3DPostoWorldPoint2({0, 5, 10}, place, seen));
    EXPECT_NEAR(seen.y, 0.75f, 1e-4f);
    const Vec2 pixel = UIRoot::current()->screenPoint(place);
    EXPECT_NEAR(pixel.x, UIRoot::screenSize().x / 2, 0.5f);
    EXPECT_NEAR(pixel.y, UIRoot::screenSize().y * 0.75f, 0.5f);
    EXPECT_FALSE(Get3DPostoWorldPoint2({30, 0, 10}, place, seen));
    EXPECT_EQ(Get3DPostoWorldPoint({0, 5, 10}).z, 0);
}
