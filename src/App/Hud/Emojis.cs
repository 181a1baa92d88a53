/*
 * Turns held digit keys into a slot choice and paints a face over each character whose player has
 * a recent emoji. Frame first lets Pick write the choice into the scene's
 * CustomizationSelectedSlotContainer, then walks the characters, ages their entries in shown and
 * hands the visible ones to Draw. Pick never starts a face itself: that takes a call to Show,
 * which sets the age back to zero.
 */
using System.Numerics;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa.Client.Input;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Enums;
using Pexa.Common.Player;
using Pexa.Common.Requests;

namespace Pexa.App.Hud;

/// <summary>The keys 1 to 8 pick from the player's wheel: taunts, and faces that pop up over heads.</summary>
sealed class Emojis(StageTools tools, World world, Camera camera) : IFrameStep
{
    const float Seconds = 2.5f,
        AboveGround = 2.35f;

    /// <summary>
    /// By player id. An entry stays after its face has run out, until Show overwrites it.
    /// </summary>
    readonly Dictionary<uint, (int emoji, float age)> shown = [];

    /// <summary>A new one takes the place of what the player shows.</summary>
    public void Show(EmojiEventData emoji) => shown[emoji.PlayerId] = (emoji.EmojiId, 0);

    public void Frame(in FrameTime time)
    {
        Pick();
        foreach (var row in world.Query<CharacterTag, Identity, LocalToWorld>())
        {
            var player = row.Get<Identity>().ID;
            if (!shown.TryGetValue(player, out var face))
                continue;
            // Only the stored age moves on; the local face keeps the old one, so a new face is
            // first drawn at age 0, where Pop makes its size 0.
            shown[player] = face with { age = face.age + time.Delta };
            if (face.age > Seconds)
                continue;
            var overlay = tools.Picture.Overlay;
            var seen = camera.Project(
                row.Get<LocalToWorld>().Position + new Vector3(0, AboveGround, 0),
                overlay.Size.X / overlay.Size.Y
            );
            // Behind the camera the projected point would land on the wrong side.
            if (seen.Z <= 0)
                continue;
            // Shrinks with distance: 52 at a depth of 10, held at 26 from 20 onwards. Pop grows it
            // over the first 0.2 seconds, Ease shrinks it over the last sixth.
            var size =
                Math.Clamp(520 / seen.Z, 26, 110)
                * HudPaint.Pop(face.age * 5)
                * HudPaint.Ease((Seconds - face.age) * 6);
            Draw(overlay, face.emoji, new Vector2(seen.X, seen.Y) * overlay.Size, size, MathF.Sin(face.age * 9));
        }
    }

    void Pick()
    {
        if (world.FindSceneObject<CustomizationSelectedSlotContainer>() is not { } picked)
            return;
        // Cleared each frame, so a choice lasts only while its key is down; -1 means none.
        picked.TauntSlot = -1;
        picked.EmojiSlot = -1;
        var wheel = world.TryBuffer<WheelSlot>(world.SingletonEntity<PlayerInfoSource>());
        for (var i = 0; i < wheel.Length; i++)
        {
            // Counts on the digit keys having consecutive values: i = 2 asks for the key 3.
            if (!tools.Input.IsDown((Key)((int)Key.Digit1 + i)))
                continue;
            if (wheel[i].CustomizationType == PlayerSetup.EmojiSlots)
                picked.EmojiSlot = i;
            else
                picked.TauntSlot = i;
        }
    }

    /// <summary>0 laughs, all others are cross.</summary>
    static void Draw(Overlay overlay, int emoji, Vector2 at, float size, float sway)
    {
        var laughs = emoji == 0;
        // All measures below are for a face 100 wide.
        var unit = size / 100;
        at += new Vector2(sway * 4 * unit, laughs ? -MathF.Abs(sway) * 8 * unit : 0);
        overlay.Disc(at, new Vector2(100) * unit, laughs ? HudPaint.Sun : HudPaint.Red, 7 * unit, HudPaint.Ink);
        for (var side = -1; side <= 1; side += 2)
        {
            if (laughs)
                continue;
            overlay.Disc(at + new Vector2(side * 18, -14) * unit, new Vector2(14, 17) * unit, HudPaint.Ink);
            overlay.Disc(
                at + new Vector2(side * 19, -28) * unit,
                new Vector2(28, 8) * unit,
                HudPaint.Ink,
                angle: side * -0.45f
            );
        }
        overlay.Disc(
            at + new Vector2(0, laughs ? 12 : 22) * unit,
            new Vector2(laughs ? 58 : 34, laughs ? 52 : 8) * unit,
            HudPaint.Ink
        );
        if (!laughs)
            return;
        overlay.Disc(at + new Vector2(0, 27) * unit, new Vector2(30, 14) * unit, HudPaint.Pink);
        // The upper half of the mouth is covered again: what is left is a grin.
        overlay.Disc(at + new Vector2(0, -1) * unit, new Vector2(62, 26) * unit, HudPaint.Sun, round: 2 * unit);
        // Drawn after the yellow cover, which would otherwise hide the lower part of the eyes.
        for (var side = -1; side <= 1; side += 2)
            overlay.Disc(at + new Vector2(side * 18, -14) * unit, new Vector2(14, 24) * unit, HudPaint.Ink);
    }
}
