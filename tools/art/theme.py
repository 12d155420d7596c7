"""Writes UI/Theme.md, what someone who lays out a screen needs to know about the look, and the colours as
templates name them."""
from draw import PALETTE, RESOURCES, rgb

HEAD = """# Theme

Written by `tools/art/build` from `tools/art/palette.json`; change it there. All measures are layout units (screen 640 wide).

## Colours
| name | rgba | use |
|---|---|---|
"""

TYPE = """
## Type
| step | size | font | use |
|---|---|---|---|
"""

RULES = """
`Korean` stands in for every font that lacks a letter. Text is `Cream` on the dark surfaces and `Ink` on gold, amber and sky ones.

## Spacing
- Grid of 8. Screen edge 20, inside a panel 24, between cards 16, between an icon and its text 8.
- Touch targets at least 64 x 64. Buttons: normal 76 high, main action of a screen 88, small 60. Rows of a list 88 to 112.
- Top bar 96 (keep the device's safe area free above it), bottom menu 100, popup title band 76 with its text centred at 38.
- One gold button per screen or popup; it stands right or in the centre, the way out left.

## Sprites of `res:UI/Atlas/Common`
Sprites marked * are nine-sliced: give them any size from their own upwards. White ones are made to be tinted.

| sprite | use |
|---|---|
| Popup* | message box or dialog with title band; lay `Shadow`* under it (20 larger on each side) and `Dim`* behind |
| Panel*, Sheet* | plain panel; sheet that reaches down to the screen's end |
| Card*, CardSelected*, CardOff* | list row or tile: normal, chosen, empty or locked |
| Inset* | text field, value box |
| Toast*, Tooltip* with TooltipArrow | short notice; hint (`Ink` text) |
| ButtonPrimary*, ButtonSecondary* | the one main action (`Ink` text); every other action |
| ButtonDuel*, ButtonGreen*, ButtonDanger*, ButtonOff*, ButtonGhost* | duel (`Ink`), claim (`Ink`), destroy or give up, not available, action over a picture |
| ButtonRound, ButtonRoundGold, ButtonClose, ButtonBack | icon buttons; close sits on the popup's upper right corner, 8 outside |
| SwitchOn/Off/Locked, CheckOn/Off, RadioOn/Off | settings |
| TabOn*, TabOff*, TabLocked* | tabs above a panel; `MenuOn`* marks the chosen field of `BottomBar`* |
| TopBar, BottomBar*, Currency* | bars of the home screen; pill behind coins and gems, icon overlapping its left end |
| BarTrack* with BarFill*, BarFillGreen*, BarFillBlue*, BarFillRed* | progress: track 28 high, fill 20 high, 4 inside; texts on it need a dark outline |
| ScrollTrack*, ScrollThumb*, SliderKnob, Spinner | scrolling, sliders, waiting (turn by 30 degrees a step) |
| Badge*, BadgeGold*, Sticker*, Ribbon* | counts and "new" marks; HOT/NEW/SALE; heading of a reward |
| ProfileFrame*, LevelShield | player picture; level number |
| Reticle, RadarDial with RadarSweep (turns), Pointer (points up) | aiming mark, animal finder, direction mark |
| CommonIconCoin, CommonIconCash, IconExp, Medal1-3, StarFull/Half/Empty, ChestWood, ChestDuel, CommonCardRarity<name> | coloured icons, 48 |
| Icon<name> | white icons, 48; draw at 24, 32, 40 or 48 |
| White*, Round*, Pill*, RoundOutline*, Disc, Ring, FadeDown, FadeUp, FadeRight, Glow, Halo*, Rays, Divider | white building pieces and light |

"""

PICTURES = """
## Pictures
Screens are 853 (3:4) to 1494 (9:21) units high. The title layers (Sky, Mountains, Ridge, Front) and `UI/Background/Lobby` are 720 x 1400,
centred on the screen; what has to fill the longest one is shown 772 x 1500. Moving the nearer layers up to 40 sideways gives depth.
The wordmark is 600 x 380, smaller on short screens; its lower end lies 140 above the screen's middle, clear of the stag.
Icons of things are square, stage pictures 3:2, rarity cards 3:4, flags 3:2, event banners 600 x 260 and 280 x 130.

"""


def build(icons):
    text = HEAD
    for name, (colour, use) in PALETTE["colours"].items():
        text += f"| {name} | {', '.join(f'{part / 255:.3f}' for part in rgb(colour))}, 1 | {use} |\n"
    text += TYPE
    for name, (size, font, use) in PALETTE["type"].items():
        text += f"| {name} | {size} | res:Font/{font} | {use} |\n"
    text += RULES + "White icons: " + ", ".join(sorted(icons)) + ".\n"
    folders = {}
    for picture in sorted(RESOURCES.rglob("*.png")):
        folders.setdefault(picture.parent.relative_to(RESOURCES), []).append(picture.stem)
    text += PICTURES + "".join(
        f"- `{folder}`: {', '.join(names)}\n" for folder, names in sorted(folders.items()) if folder.name != "Atlas"
    )
    (RESOURCES / "UI/Theme.md").write_text(text)
    colours = ",\n".join(f'  "{name}": "{colour}"' for name, (colour, _) in PALETTE["colours"].items())
    (RESOURCES / "UI/Palette.json").write_text("{\n" + colours + "\n}\n")
