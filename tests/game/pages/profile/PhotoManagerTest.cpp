/*
 * Checks how PhotoManager and ProfilePicture fetch pictures, using a local host in place of the
 * real one. A widget that asks gets the default picture at once if the real one is not at hand,
 * and the real one when its download ends. The counts of requests at the host show which pictures
 * were kept. Since downloads run one by one, a final dummy download tells when the earlier ones
 * are over.
 */
#include "assets/WWWManager.h"
#include "core/Session.h"
#include "game/assets/ContentUpdate.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/profile/PhotoManager.h"
#include "player/account/AccountManager.h"
#include "title/QORNetworkManager.h"

using namespace archery;

namespace {

class Photos : public ContentUpdateTest {
protected:
    // Requests by user id go to the local host as well. The settings are shared by the whole
    // process, so the destructor resets them.
    Photos() { CNetworkManager::Settings.graph_host = local.host.address(); }
    ~Photos() override { CNetworkManager::Settings = {}; }

    // `seen` lists the pictures that the widget has got: the width of a real one, or "default".
    struct Widget : Tracked {
        std::string seen;
        void ask(const std::string& id) {
            PhotoManager::Instance().GetPhoto(id, this,
                                              [this](bool isReal, const TexturePointer& picture, const auto&) {
                                                  seen += isReal ? std::to_string(picture->width()) + " " : "default ";
                                              });
        }
    };
    // Downloads run one after the other: when this one ends, all earlier ones have ended, too.
    void settle() {
        bool isLast = false;
        WWWManager::Instance()->LoadWWWAsync(WWWManager::DownLoadTypes::None, local.address("/none"),
                                             [&](const auto&) { isLast = true; });
        EXPECT_TRUE(framesUntil([&] { return isLast; }));
    }

    Widget one, two;
};

TEST_F(Photos, OneDownloadServesAllRequestsUntilTheLogout) {
    const std::string face = local.address("/face.png");
    writePng(local.served("face.png"), Image(64, 64));
    for (Widget* widget : {&one, &two, &one}) widget->ask(face);
    // Widget one asked twice and so gets two defaults and two pictures, but the host is asked
    // once. A later request is served from memory, without a default before it.
    ASSERT_TRUE(framesUntil([&] { return two.seen == "default 64 "; }));
    EXPECT_EQ(one.seen, "default default 64 ");
    EXPECT_EQ(local.host.requestCount(), 1);
    one.ask(face);
    EXPECT_EQ(one.seen, "default default 64 64 ");

    Session::OnLogout();
    one.seen.clear();
    one.ask(face);
    // This logout comes while the download is still running. The picture must not reach a widget
    // of the session that has ended.
    Session::OnLogout();
    settle();
    EXPECT_EQ(one.seen, "default ") << "the picture came after the logout";
}

TEST_F(Photos, PlayersLinkedToTheSocialNetworkSeeTheirOwnPicture) {
    fs::create_directories(local.served("v3.3/robin"));
    writePng(local.served("v3.3/robin/picture"), Image(128, 128));
    AccountManager::Instance().SetPlatformInfos(
        {{std::make_shared<CInterlockedPlatformInfo>(CInterlockedPlatformInfo{EPlatformType::Facebook, "robin"})}});
    const Ref<UITexture> widget = SceneObject::create("Picture")->addComponent<UITexture>();
    ProfilePicture picture;
    // The first request under this path fails with status 503 and later ones succeed. The failure
    // must not be kept, or opening the page again would show no picture.
    local.host.setFaults({{"/v3.3/", EHostFault::Status, 503, 1}});
    picture.ShowMine(widget);
    settle();
    EXPECT_FALSE(widget->mainTexture);
    picture.ShowMine(widget);  // the page is opened again
    EXPECT_TRUE(framesUntil([&] { return widget->mainTexture && widget->mainTexture->width() == 128; }));
}

TEST_F(Photos, UnusedPicturesAreForgottenWhenThereAreMany) {
    writePng(local.served("face.png"), Image(64, 64));
    TexturePointer shown;
    const auto load = [&](int player) {
        bool isThere = false;
        PhotoManager::Instance().GetPhoto(local.address("/face.png?" + std::to_string(player)), &one,
                                          [&](bool isReal, const TexturePointer& picture, const auto&) {
                                              // Holding the pointer keeps the first player's
                                              // picture in use, while the others are held by
                                              // nobody in the test.
                                              if (player == 0) shown = picture;
                                              isThere = isReal;
                                          });
        return framesUntil([&] { return isThere; });
    };
    constexpr int Many = 101;
    for (int player = 0; player < Many; ++player) ASSERT_TRUE(load(player));
    EXPECT_EQ(local.host.requestCount(), Many);
    // After 101 pictures, player 0 is kept because it is in use and player 100 because it is the
    // latest. Neither causes a request. Player 1 was forgotten, so asking again makes request 102.
    for (const int player : {0, Many - 1}) EXPECT_TRUE(load(player));
    EXPECT_EQ(local.host.requestCount(), Many);
    EXPECT_TRUE(load(1));
    EXPECT_EQ(local.host.requestCount(), Many + 1);
}

TEST_F(Photos, OnlySmallPicturesOverHttpsAreAccepted) {
    writePng(local.served("large.png"), Image(1500, 10));
    writeFile(local.served("page.png"), "<html>");
    // Cuts off the five letters of "https", which leaves the same address with plain http.
    const std::string plain = "http" + local.address("/face.png").substr(5);
    for (const std::string& id : {plain, std::string("file:///etc/http"), std::string("http"), std::string("")})
        EXPECT_EQ(PhotoManager::GetPhotoUrl(id), "") << id;
    // Anything that is no address counts as a user id. Its slashes, question marks and equals
    // signs are escaped, so it cannot lead to another path or add parameters.
    EXPECT_EQ(PhotoManager::GetPhotoUrl("../me?x=1"),
              local.address("/v3.3/..%2Fme%3Fx%3D1/picture?g&width=128&height=128"));
    for (const std::string& id : {plain, local.address("/large.png"), local.address("/page.png")}) one.ask(id);
    settle();
    // The plain address is turned down before any download. The wide picture and the page are
    // fetched and then rejected, which leaves all three with the default.
    EXPECT_EQ(local.host.requestCount(), 3) << "the two https addresses and the final download";
    EXPECT_EQ(one.seen, "default default default ");
}

}  // namespace
