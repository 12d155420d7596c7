/*
 * Plays short clips through AudioManager and checks what can be heard, by volume and by whether a
 * clip counts as playing. Music and ambience fade over frames, effects take sources from pools of
 * fixed size, and the options in SettingManager mute or refuse sounds. Further tests let panels,
 * collisions and phase changes start sounds. Time moves only when a test runs frames, so the
 * expected volumes follow from the seconds passed.
 */
#include <gtest/gtest.h>

#include "core/AudioManager.h"
#include "core/SettingManager.h"
#include "core/SoundComponents.h"
#include "engine/base/Files.h"
#include "engine/base/SettingsStore.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "hunt/scenery/AudioObject3D.h"
#include "phases/PhaseManager.h"

using namespace archery;

namespace {

using Option = CommonDefine::SoundOptionType;
using Clip = AudioManager::Clip;

class AudioManagerTest : public testing::Test {
protected:
    AudioManagerTest() {
        settings() = SettingsStore();
        SceneObject* object = SceneObject::create("Audio");
        SceneObject* original = SceneObject::create("Effect3D", object);
        original->addComponent<AudioSource>()->is3D = true;
        // The object is off while the manager is added, so that m_baseEffectSound3D is set before
        // the manager becomes active.
        object->setActive(false);
        audio = object->addComponent<AudioManager>();
        audio->m_baseEffectSound3D = original;
        object->setActive(true);
    }

    // A new clip of 1.5 seconds.
    static Clip clip(const std::string& name = "UI/ItemAppear") {
        // Each call makes its own clip object, which lets a test tell its sounds apart although
        // they hold the same data.
        return std::make_shared<AudioClip>(
            readFile(fs::path(SOURCE_DIR) / "content/resources/Sound" / (name + ".ogg")).value());
    }
    void pass(double seconds) {
        // The margin absorbs rounding in the repeated subtraction, which could otherwise add a
        // frame: 0.6 seconds are 12 frames.
        for (; seconds > 0.001; seconds -= 0.05) world.frame(0.05);
    }
    // None does not limit the search to music here: effects and ambience are found as well.
    bool sounds(const Clip& clip) { return audio->IsPlaying(clip, AudioType::None); }

    World world;
    AudioManager* audio;
};

}  // namespace

TEST_F(AudioManagerTest, AFullPoolDropsTheNewSound) {
    const Clip effect = clip();
    // Flat and 3D sounds have separate pools of 20 and 10 sources, so ten 3D sounds still fit when
    // the first pool is full. Without a free source the call returns null and cuts off no other
    // sound.
    for (int i = 0; i < 20; ++i) ASSERT_TRUE(audio->PlayAudioClip(effect, true, AudioType::Effect)) << i;
    EXPECT_FALSE(audio->PlayAudioClip(clip(), AudioType::Effect));
    for (int i = 0; i < 10; ++i) ASSERT_TRUE(audio->PlayAudioClip3D(effect, {0, 0, 5}, 1, 250, 1, 1, true)) << i;
    EXPECT_FALSE(audio->PlayAudioClip3D(effect, {0, 0, 5}, 1, 250, 1, 1, true));
    EXPECT_FALSE(audio->PlayAudioClip(nullptr, AudioType::Voice));

    // Stopping effects includes the 3D ones, whose idle sources are parked at y = -10000.
    audio->StopAudioClip(AudioType::Effect);
    for (AudioSource* source : audio->object().getComponentsInChildren<AudioSource>()) {
        EXPECT_FALSE(source->isPlaying());
        EXPECT_EQ(source->object().position().y, source->is3D ? -10000 : 0);
    }
}

TEST_F(AudioManagerTest, OptionsMuteMusicAndRefuseEffects) {
    const Clip music = clip(), effect = clip();
    SettingManager::Instance()->SetAudioOnOff(Option::SoundBGM, false);
    AudioSource* source = audio->PlayAudioClip(music, true, AudioType::None, 0.6f);  // None is music
    ASSERT_TRUE(source);
    // Muted music keeps its source and remembers 0.6, so it can come back when the option is
    // switched on. New effects get no source at all.
    EXPECT_EQ(source->volume, 0);
    SettingManager::Instance()->SetAudioOnOff(Option::SoundBGM, true);
    EXPECT_FLOAT_EQ(source->volume, 0.6f);
    audio->SetVolume(AudioType::BGM, music, 0.2f);
    EXPECT_FLOAT_EQ(audio->GetVolume(music), 0.2f);
    // Switching on restores the volume the clip was started with, not the 0.2 set since.
    audio->BGMOnOff(true);
    EXPECT_FLOAT_EQ(source->volume, 0.6f);

    AudioSource* playing = audio->PlayAudioClip(effect, AudioType::Effect);
    SettingManager::Instance()->SetAudioOnOff(Option::SoundEffect, false);
    EXPECT_EQ(playing->volume, 0);
    EXPECT_FALSE(audio->PlayAudioClip(effect, AudioType::Effect));
    EXPECT_FALSE(audio->PlayAudioClip(effect, AudioType::Voice));
    EXPECT_FALSE(audio->PlayAudioClip3D(effect, {}, 1, 250, 1, 1, false));
}

TEST_F(AudioManagerTest, MusicFadesOutInOneRealSecond) {
    const Clip music = clip();
    audio->StopFadeBGM();  // nothing to fade: the next one must still work
    audio->PlayBGMClip(music, true, 1);
    // At a tenth of the speed, a fade on game time would still be near 0.95 after half a second.
    // The expected 0.5 shows that it follows real time.
    world.clock().timeScale = 0.1f;
    audio->StopFadeBGM();
    pass(0.5);
    EXPECT_NEAR(audio->GetVolume(music), 0.5, 0.06);
    // A second call during the fade must not start it over: 0.5 + 0.6 seconds exceed the one
    // second, while a new fade would still be sounding.
    audio->StopFadeBGM();
    pass(0.6);
    EXPECT_FALSE(audio->object().getComponent<AudioSource>()->isPlaying());
}

TEST_F(AudioManagerTest, SoundStartedDuringItsFadeStaysAudible) {
    const Clip music = clip(), ambience = clip(), other = clip();
    audio->PlayBGMClip(music, true, 1);
    audio->PlayFadeAMB(ambience, true, 0.5f);
    pass(0.6);
    EXPECT_FLOAT_EQ(audio->GetVolume(ambience), 1);

    audio->StopFadeBGM();
    audio->StopFadeAMB(1);
    pass(0.3);
    EXPECT_FALSE(sounds(music)) << "callers start it again only if it does not count as playing";
    audio->PlayBGMClip(music, true, 1);
    audio->PlayFadeAMB(ambience, true, 0.5f);
    // The ambience had fallen to about 0.7 and rises again from there. The next 1.5 seconds
    // outlast both old fades, which would silence the sounds if they were still running.
    EXPECT_GT(audio->GetVolume(ambience), 0.6f) << "no jump to silence";
    pass(1.5);
    EXPECT_TRUE(sounds(music));
    EXPECT_FLOAT_EQ(audio->GetVolume(music), 1);
    EXPECT_TRUE(sounds(ambience));
    EXPECT_FLOAT_EQ(audio->GetVolume(ambience), 1);

    // While a new ambience starts, the old one goes on fading out.
    audio->StopFadeAMB(1);
    pass(0.5);
    // The old ambience is at about 0.5 here and has to reach about 0.25 by the next check, so
    // starting another one must not halt its fade.
    audio->PlayFadeAMB(other, true, 0.5f);
    pass(0.25);
    EXPECT_LT(audio->GetVolume(ambience), 0.35f);
    pass(0.5);
    EXPECT_FLOAT_EQ(audio->GetVolume(other), 1);

    audio->StopFadeAMB(0);
    EXPECT_FALSE(sounds(other));
}

TEST_F(AudioManagerTest, StopAllEndsFadesAndTheNextOnesWork) {
    const Clip music = clip(), ambience = clip();
    audio->PlayBGMClip(music, true, 1);
    audio->PlayFadeAMB(ambience, true, 5);
    audio->StopFadeBGM();
    audio->StopAllAudioClip();
    EXPECT_FALSE(sounds(music) || sounds(ambience));

    audio->PlayFadeAMB(ambience, true, 0);
    EXPECT_FLOAT_EQ(audio->GetVolume(ambience), 1);
    audio->PlayBGMClip(music, true, 1);
    audio->StopFadeBGM();
    pass(1.1);
    EXPECT_FALSE(sounds(music));
}

TEST_F(AudioManagerTest, HitSoundsChangeWithTheShotsLength) {
    using Sound = CommonDefine::SoundTypes;
    // Entries are found by enum value, so the table needs its full length; those not set below
    // stay null.
    audio->m_listInGameAudioClip.resize(static_cast<size_t>(Sound::Max));
    const Clip near = audio->m_listInGameAudioClip[static_cast<size_t>(Sound::HitCloseRange)] = clip();
    const Clip far = audio->m_listInGameAudioClip[static_cast<size_t>(Sound::HitLongRange)] = clip();
    const struct {
        float distance;
        bool isLast, isNear;
        float farVolume;
    } cases[] = {{10, false, true, 0}, {30, false, true, 0.5f}, {50, false, false, 1}, {300, true, true, 0}};
    // Between the limits 10 and 50 the far sound grows with the distance: (30 - 10) / (50 - 10) =
    // 0.5. From 50 on it plays alone at full volume. With isLast set, the shot of 300 plays the
    // near sound alone.
    for (const auto& c : cases) {
        audio->StopAllAudioClip();
        audio->PlayAnimalHitSound({0, 0, 0}, {0, 0, c.distance}, c.isLast, {10, 50, 250});
        EXPECT_EQ(sounds(near), c.isNear) << c.distance;
        EXPECT_EQ(sounds(far), c.farVolume > 0) << c.distance;
        EXPECT_FLOAT_EQ(sounds(far) ? audio->GetVolume(far) : 0, c.farVolume);
    }
    // None of these has a clip to play: Max lies one past the end of its table, and the tables for
    // UI and walking sounds were not filled. The calls must simply do nothing.
    audio->PlaySound(Sound::Max, false, 1);
    audio->PlaySound(CommonDefine::UISoundType::RankUp, false);  // not in the table
    audio->PlayPlayerWalkSound();
}

TEST_F(AudioManagerTest, ShippedManagerHasEverySound) {
    resources().setFolder(fs::path(SOURCE_DIR) / "content/resources");
    SceneObject* object = SceneObject::instantiate(*world.prototype("Sound/AudioManager"));
    object->setActive(true);
    const auto* shipped = object->getComponent<AudioManager>();
    // Sounds are looked up by enum value, so a new enum entry also needs a clip at its place in
    // the shipped table.
    EXPECT_EQ(shipped->m_listUIAudioClip.size(), static_cast<size_t>(CommonDefine::UISoundType::Max));
    EXPECT_EQ(shipped->m_listInGameAudioClip.size(), static_cast<size_t>(CommonDefine::SoundTypes::Max));
    for (const auto* clips :
         {&shipped->m_listUIAudioClip, &shipped->m_listInGameAudioClip, &shipped->m_listCharWalkClip})
        for (const Clip& clip : *clips) EXPECT_TRUE(clip);
    EXPECT_EQ(object->getComponentsInChildren<AudioSource>().size(), 44u);
}

TEST_F(AudioManagerTest, PanelSoundWaitsForItsDelay) {
    SceneObject* panel = SceneObject::create("Panel");
    panel->setActive(false);
    auto* active = panel->addComponent<PanelActiveAudio>();
    const Clip effect = clip();
    active->activeAudioClips = {effect};
    active->playDelayTime = 0.5f;
    active->isDisableStop = true;

    panel->setActive(true);
    pass(0.3);
    // Closing after 0.3 of the 0.5 seconds cancels the pending sound, and the wait below goes past
    // the moment it was due. Opening again starts the full delay anew.
    panel->setActive(false);
    pass(0.5);
    EXPECT_FALSE(sounds(effect));
    panel->setActive(true);
    pass(0.6);
    EXPECT_TRUE(sounds(effect));
    panel->setActive(false);
    EXPECT_FALSE(sounds(effect));
}

TEST_F(AudioManagerTest, CollisionSoundsPlayOnlyForTheirTag) {
    SceneObject* bell = SceneObject::create("Bell");
    bell->addComponent<CapsuleCollider>();
    auto* body = bell->addComponent<RigidBody>();
    const Clip ball = clip(), stick = clip();
    // Keeps its default checktag, which does not match "stick", so only the second component
    // answers the touch.
    bell->addComponent<CollisionAudio>()->audioClip = ball;
    auto* second = bell->addComponent<CollisionAudio>();
    second->audioClip = stick;
    second->checktag = "stick";
    SceneObject* other = SceneObject::create("Other");
    other->setPosition({0, -0.9f, 0});
    other->tag = "stick";
    other->addComponent<CapsuleCollider>();
    body->refresh();
    pass(0.1);
    EXPECT_TRUE(sounds(stick));
    EXPECT_FALSE(sounds(ball));
}

TEST_F(AudioManagerTest, SoundOfTheHuntingGroundIsHeardOnlyDuringAHunt) {
    const auto enter = [&](CommonDefine::Phase phase) {
        PhaseManager::Instance()->ChangePhase(phase, false, false, false);
        pass(0.6);
    };
    enter(CommonDefine::Phase::Main);
    auto* stream = SceneObject::create("Stream")->addComponent<AudioSource>();
    stream->clip = clip();
    stream->isLoop = true;
    stream->object().addComponent<AudioObject3D>()->m_3DAudioSource = stream;
    // Off and on again, so that the components are enabled with the clip and source already
    // assigned.
    stream->object().setActive(false);
    stream->object().setActive(true);
    pass(0.6);
    EXPECT_FALSE(stream->isPlaying());
    enter(CommonDefine::Phase::InGameDuelReady);
    EXPECT_TRUE(stream->isPlaying());
    enter(CommonDefine::Phase::InGameDuelResult);
    EXPECT_FALSE(stream->isPlaying());
}

// The manager may be destroyed before the music's object. That must not create a new manager, which would have no sound
// tables.
TEST_F(AudioManagerTest, MusicOfASceneEndsWithItAndMakesNoNewManager) {
    // Destroying the manager has to be left to the last pass: audio points to it, so sounds()
    // cannot be used afterwards.
    for (const bool isManagerFirst : {false, true}) {
        auto* player = SceneObject::create("Music")->addComponent<BGAPlayer>();
        player->bgaAudioClip = clip();
        player->isLoop = player->isStopWheneSceneOut = true;
        world.frame(0.05);
        EXPECT_TRUE(sounds(player->bgaAudioClip));
        // A copy of the pointer, because the player is gone by the time the clip is looked up.
        const Clip music = player->bgaAudioClip;
        if (isManagerFirst) AudioManager::Instance()->object().destroyNow();
        player->object().destroyNow();
        if (isManagerFirst)
            EXPECT_FALSE(world.findComponent<AudioManager>());
        else
            EXPECT_FALSE(sounds(music));
    }
}

TEST_F(AudioManagerTest, OptionsAreLoadedAndStored) {
    SettingManager* options = SettingManager::Instance();
    options->Initialize();
    // A missing key would give the fallback -1, so the 1 shows that Initialize has stored the
    // default.
    EXPECT_EQ(settings().getInt("PlayerPrefsEffectSountOption", -1), 1);
    EXPECT_EQ(settings().getInt("PlayerPrefsBGMOption", -1), 1);
    EXPECT_FALSE(settings().has("PlayerPrefsBloodEffect"));

    // A stored 2 means music off, and 0 means no blood effect. After Clear the manager goes by
    // these stored values, not by those it held before.
    settings().setInt("PlayerPrefsBGMOption", 2);
    settings().setInt("PlayerPrefsBloodEffect", 0);
    options->Clear();
    EXPECT_FALSE(options->IsAudioPlayable(Option::SoundBGM));
    EXPECT_FALSE(options->IsBloodEffect());
    EXPECT_TRUE(options->SetBloodEffect(true));
    EXPECT_FALSE(options->SetAudioOnOff(Option::None, true));
}
