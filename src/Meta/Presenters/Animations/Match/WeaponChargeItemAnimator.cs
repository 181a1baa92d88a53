namespace Pexa.Meta.Presenters.Animations;

/// <summary>One charge of an item. When it is spent, its fill flies off, never twice the same way.</summary>
public sealed class WeaponChargeItemAnimator : TweenAnimator
{
    /// <summary>Where the fill flies, so that the panel's end does not take it along.</summary>
    public RectTransform? ExternalAnimatedRectParent { get; set; }
    public CanvasGroup Fill { get; set; } = null!;
    public CanvasGroup Spent { get; set; } = null!;
    public Graphic SpentImage { get; set; } = null!;
    public WeaponChargeItemSpendConfiguration[] Variants { get; set; } = [];

    /// <summary>The variant that is played until another is asked for by name.</summary>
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
        if (Array.Find(Variants, variant => variant.Name == SpendAnimationName) is not { } way)
        {
            Log.Error(
                $"Can't animate weapon charge spend, because animation variant with name '{SpendAnimationName}' not found."
            );
            return;
        }

        SetDefault();
        Fill.Alpha = 0;
        Spent.Alpha = 1;
        SpentImage.Color = way.FillColorVariants.At(Random.Shared.NextSingle());
        SpentImage.Object.Active = true;

        var flying = Flying;
        if (ExternalAnimatedRectParent is { } sky)
        {
            var size = flying.Size;
            flying.AnchorMin = flying.AnchorMax = new Vector2(0.5f);
            flying.SizeDelta = size;
            flying.MoveUnder(sky.Object);
        }

        var seconds = way.Duration;
        var from = flying.AnchoredPosition;
        var x = from.X + Motion.RandomAround(way.TargetPosition.X, way.TargetPositionRandomOffset.X);
        var y = from.Y + Motion.RandomAround(way.TargetPosition.Y, way.TargetPositionRandomOffset.Y);
        var angle = Motion.RandomAround(way.TargetRotation, way.TargetRotationRandomOffset);
        InitSequence()
            .Append(flying.MoveXTo(x, seconds).Eased(GetRandomCurve(way.PositionXCurveVariants)))
            .Join(flying.MoveYTo(y, seconds).Eased(GetRandomCurve(way.PositionYCurveVariants)))
            .Join(flying.TiltTo(angle, seconds).Eased(GetRandomCurve(way.RotationCurveVariants)))
            .Join(Spent.FadeTo(0, seconds).Eased(way.FadeCurve))
            .Join(flying.ScaleXTo(way.TargetScale.X, seconds).Eased(way.ScaleXCurve))
            .Join(flying.ScaleYTo(way.TargetScale.Y, seconds).Eased(way.ScaleYCurve))
            .OnComplete(ResetSpendRect);
    }

    public void AnimateSpendSilent()
    {
        SetDefault();
        Fill.Alpha = 0;
    }

    /// <summary>Calls the fill home, from wherever it flies.</summary>
    public void ResetSpendRect()
    {
        Spent.Object.SetParent(Object);
        Flying.Fill();
        Flying.Tilt(0);
        Flying.Scale = Vector3.One;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Spent.Object.Parent != Object)
            Spent.Object.Destroy();
    }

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

    /// <summary>From the charge's cell.</summary>
    public Vector2 TargetPosition { get; set; }
    public Vector2 TargetPositionRandomOffset { get; set; }
    public BlobAnimationCurve FadeCurve { get; set; } =
        new(new CurveKey(0, 0), new CurveKey(0.6f, 0), new CurveKey(1, 1));
    public BlobAnimationCurve[] PositionXCurveVariants { get; set; } = [];
    public BlobAnimationCurve[] PositionYCurveVariants { get; set; } = [Motion.Overshoot];
    public BlobAnimationCurve[] RotationCurveVariants { get; set; } = [];
    public Vector2 TargetScale { get; set; } = Vector2.One;
    public BlobAnimationCurve ScaleXCurve { get; set; } = Motion.Smooth;
    public BlobAnimationCurve ScaleYCurve { get; set; } = Motion.Smooth;
}
