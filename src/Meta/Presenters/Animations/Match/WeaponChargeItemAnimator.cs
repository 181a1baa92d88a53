/*
 * Shows a charge as full or spent, and on spending throws a coloured copy of the fill off on a
 * varied path. AnimateSpend finds a variant by name, resets the cell, swaps Fill for Spent and
 * tweens the latter, under the external parent if there is one. ResetSpendRect brings it back on
 * completion. SetDefault and AnimateSpendSilent set the two states without a flight.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>One charge of an item. When it is spent, its fill flies off on a random path.</summary>
public sealed class WeaponChargeItemAnimator : TweenAnimator
{
    /// <summary>
    /// Parent of the fill while it flies. It lies outside the panel, so that hiding the panel doesn't hide the fill.
    /// </summary>
    public RectTransform? ExternalAnimatedRectParent { get; set; }
    public CanvasGroup Fill { get; set; } = null!;
    public CanvasGroup Spent { get; set; } = null!;
    public Graphic SpentImage { get; set; } = null!;
    public WeaponChargeItemSpendConfiguration[] Variants { get; set; } = [];

    /// <summary>Name of the variant that <see cref="AnimateSpend()"/> plays.</summary>
    public string SpendAnimationName { get; set; } = "";

    RectTransform Flying => Spent.Object.Get<RectTransform>()!;

    public void SetDefault()
    {
        Stop();
        SpentImage.Object.Active = false;
        Fill.Alpha = 1;
        Spent.Alpha = 0;
        ResetSpendRect();
    }

    public void AnimateSpend(string animationName)
    {
        SpendAnimationName = animationName;
        AnimateSpend();
    }

    public void AnimateSpend()
    {
        // The search comes before any change, so an unknown name logs an error and leaves the
        // charge as it was.
        if (Array.Find(Variants, variant => variant.Name == SpendAnimationName) is not { } settings)
        {
            Log.Error(
                $"Can't animate weapon charge spend, because animation variant with name '{SpendAnimationName}' not found."
            );
            return;
        }

        // Ends an earlier flight and puts Spent back into its cell, so that the size and position
        // read below are those of the cell.
        SetDefault();
        Fill.Alpha = 0;
        Spent.Alpha = 1;
        SpentImage.Color = settings.FillColorVariants.At(Random.Shared.NextSingle());
        SpentImage.Object.Active = true;

        var flying = Flying;
        if (ExternalAnimatedRectParent is { } sky)
        {
            // The size is read before the anchors change, because it can depend on them and on the
            // parent. With both anchors at one point, SizeDelta is the size itself, so the fill
            // keeps its size under the other parent.
            var size = flying.Size;
            flying.AnchorMin = flying.AnchorMax = new Vector2(0.5f);
            flying.SizeDelta = size;
            flying.MoveUnder(sky.Object);
        }

        var seconds = settings.Duration;
        // Read after the change of parent, so that the start and the target are in the same space.
        // From 40, with a target of 100 and a random offset of 20, x ends between 120 and 160.
        var from = flying.AnchoredPosition;
        var x = from.X + Motion.RandomAround(settings.TargetPosition.X, settings.TargetPositionRandomOffset.X);
        var y = from.Y + Motion.RandomAround(settings.TargetPosition.Y, settings.TargetPositionRandomOffset.Y);
        var angle = Motion.RandomAround(settings.TargetRotation, settings.TargetRotationRandomOffset);
        InitSequence()
            .Append(flying.MoveXTo(x, seconds).Eased(GetRandomCurve(settings.PositionXCurveVariants)))
            .Join(flying.MoveYTo(y, seconds).Eased(GetRandomCurve(settings.PositionYCurveVariants)))
            .Join(flying.TiltTo(angle, seconds).Eased(GetRandomCurve(settings.RotationCurveVariants)))
            .Join(Spent.FadeTo(0, seconds).Eased(settings.FadeCurve))
            .Join(flying.ScaleXTo(settings.TargetScale.X, seconds).Eased(settings.ScaleXCurve))
            .Join(flying.ScaleYTo(settings.TargetScale.Y, seconds).Eased(settings.ScaleYCurve))
            .OnComplete(ResetSpendRect);
    }

    public void AnimateSpendSilent()
    {
        SetDefault();
        Fill.Alpha = 0;
    }

    /// <summary>Puts the fill back into its cell, wherever it flies.</summary>
    public void ResetSpendRect()
    {
        // The parent comes first, since the placement that follows is relative to it.
        Spent.Object.SetParent(Object);
        Flying.Fill();
        Flying.Tilt(0);
        Flying.Scale = Vector3.One;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Under another parent, Spent isn't destroyed along with this object and would stay
        // behind.
        if (Spent.Object.Parent != Object)
            Spent.Object.Destroy();
    }

    /// <summary>
    /// Without curves the movement is even. The check is needed because Next(0) returns 0, which is
    /// no valid index in an empty array.
    /// </summary>
    static BlobAnimationCurve GetRandomCurve(BlobAnimationCurve[] curves) =>
        curves.Length == 0 ? Motion.Straight : curves[Random.Shared.Next(curves.Length)];
}

public sealed class WeaponChargeItemSpendConfiguration : IOwnedData
{
    public string Name { get; set; } = "";
    public Gradient FillColorVariants { get; set; } = Gradient.Between(Color.White, Color.White);
    public float Duration { get; set; } = 0.6f;
    public float TargetRotation { get; set; }
    public float TargetRotationRandomOffset { get; set; }

    /// <summary>Target of the flight, relative to the charge's cell.</summary>
    public Vector2 TargetPosition { get; set; }
    public Vector2 TargetPositionRandomOffset { get; set; }
    /// <summary>
    /// Keeps the fill opaque for the first 60% of the flight: at 0.6 s it starts to fade after 0.36
    /// s.
    /// </summary>
    public BlobAnimationCurve FadeCurve { get; set; } =
        new(new CurveKey(0, 0), new CurveKey(0.6f, 0), new CurveKey(1, 1));
    public BlobAnimationCurve[] PositionXCurveVariants { get; set; } = [];
    public BlobAnimationCurve[] PositionYCurveVariants { get; set; } = [Motion.Overshoot];
    public BlobAnimationCurve[] RotationCurveVariants { get; set; } = [];
    public Vector2 TargetScale { get; set; } = Vector2.One;
    public BlobAnimationCurve ScaleXCurve { get; set; } = Motion.Smooth;
    public BlobAnimationCurve ScaleYCurve { get; set; } = Motion.Smooth;
}
