/*
 * Builds the opening for a reward that comes in a capsule. OpenAnimation calls TurnCrank when
 * there is something to open and MachinePath is set, then appends Open, which hides the machine
 * and the capsule and starts the burst. The capsule is the Present image with another sprite, so
 * skipping, bursting and dealing treat it as they do a present. Appended steps follow one another,
 * while inserted ones start at seconds computed from the constants, so the two must agree.
 */
namespace Pexa.Meta.Presenters.Rewards;

// The opening of a lucky draw: the crank turns, and a capsule rolls out of the machine and hops into the middle.
public sealed partial class RewardRevealAnimator
{
    const float CrankSeconds = 0.75f,
        RollSeconds = 0.4f,
        HopSeconds = 0.35f;
    const int Wobbles = 6;

    public RectTransform Machine { get; set; } = null!;
    public CanvasGroup MachineGroup { get; set; } = null!;
    public ExtendedImage MachineArt { get; set; } = null!;
    public RectTransform Crank { get; set; } = null!;

    /// <summary>The hole from which capsules come out.</summary>
    public RectTransform Chute { get; set; } = null!;

    /// <summary>Marks where a capsule comes to rest beside the machine.</summary>
    public RectTransform Tray { get; set; } = null!;
    public Image CapsuleLid { get; set; } = null!;

    /// <summary>Path of the machine's picture; null if the reward comes in a present.</summary>
    public string? MachinePath { get; set; }

    void TurnCrank(Sequence opening, string machinePath)
    {
        var capsule = Present.Rect;
        Present.LoadSpriteByPath("reward/capsule");
        capsule.Scale = Vector3.Zero;
        capsule.Position = Chute.Position;

        MachineArt.LoadSpriteByPath(machinePath);
        // An earlier run can leave the machine inactive and faded out, so its starting state is
        // restored before the sequence plays.
        Machine.Object.Active = true;
        MachineGroup.Alpha = 1;
        Machine.Scale = new Vector3(0.8f);
        Crank.Rotation = Vector3.Zero;

        opening
            .Append(() => PlaySound(Hash128.Of("ui/open")))
            .Append(Machine.ScaleTo(1, DropSeconds).Eased(Ease.OutBack))
            .Append(() => PlaySound(Hash128.Of("rewards/crank")))
            .Append(Crank.SpinTo(new Vector3(0, 0, -360), CrankSeconds).Eased(Ease.InOutCubic));
        for (var i = 1; i <= Wobbles; i++)
        {
            // The six wobbles of 0.125 s tilt to -2, 2, -2, 2, -2 and finally 0, so the machine
            // stands upright when the crank stops.
            var tilt = i == Wobbles ? 0 : 2 - 4 * (i % 2);
            opening.Insert(
                DropSeconds + (i - 1) * CrankSeconds / Wobbles,
                Machine.TiltTo(tilt, CrankSeconds / Wobbles)
            );
        }

        // The roll starts at 0.28 + 0.75 = 1.03 s, and the hop at 1.43 s.
        var rollStart = DropSeconds + CrankSeconds;
        var hopStart = rollStart + RollSeconds;
        opening
            .Insert(rollStart, () => PlaySound(Hash128.Of("rewards/roll")))
            .Insert(rollStart, capsule.ScaleTo(0.34f, RollSeconds).Eased(Ease.OutCubic))
            .Insert(rollStart, capsule.MoveTo(Tray.AnchoredPosition, RollSeconds).Eased(Ease.OutCubic))
            .Insert(rollStart, capsule.SpinTo(new Vector3(0, 0, -360), RollSeconds).Eased(Ease.OutCubic))
            .Insert(hopStart, () => PlaySound(Hash128.Of("rewards/hop")))
            .Insert(hopStart, MachineGroup.FadeTo(0, HopSeconds))
            .Insert(hopStart, Light.ScaleTo(0.7f, HopSeconds))
            .Insert(hopStart, capsule.MoveTo(_middle, HopSeconds).Eased(Ease.OutBack))
            .Insert(hopStart, capsule.ScaleTo(1, HopSeconds).Eased(Ease.OutBack));
        // These follow the hop, which ends at 1.78 s, and add 5 * 0.06 = 0.3 s whether or not the
        // reward is rare.
        for (var i = 1; i <= Shakes; i++)
            opening.Append(capsule.TiltTo((i % 2 == 0 ? 1 : -1) * 12, ShakeStep));
    }
}
