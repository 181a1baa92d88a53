/*
 * Builds one sequence per item and joins them into a single burst, so all items start together but
 * take random times and paths. Animate clears what an earlier burst left, picks the target and the
 * number of items, and has missing ones copied by CreateSourceInstance. ItemAnimationSequence
 * moves an item to a random point around the centre and from SpreadDuration on to the target.
 * PutBack hides an item and returns it to this object. Copies live in _sourceInstances until
 * ClearAllInstances destroys them.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>Lets items burst out of the centre of this object and gather at a goal.</summary>
public sealed class SpreadFlyAnimator : TweenAnimator
{
    readonly List<RectTransform> _sourceInstances = [];

    /// <summary>Items that fly. They are children of this object; those with a canvas group also fade.</summary>
    public RectTransform[] PreparedSources { get; set; } = [];

    /// <summary>Whether the first item is copied when more are wanted than there are.</summary>
    public bool AllowCreatingInstances { get; set; }

    /// <summary>Whether the items fly in front of everything else on the canvas.</summary>
    public bool SetAsLastSibling { get; set; }
    public RectTransform? DefaultDestinationTarget { get; set; }
    public int DefaultItemsAmount { get; set; } = 1;
    public bool AnimateOnEnable { get; set; } = true;
    public bool DisableOnComplete { get; set; } = true;

    /// <summary>Curves of the horizontal flight; each item picks one at random.</summary>
    public BlobAnimationCurve[] FlyXCurves { get; set; } = [];

    /// <summary>Curves of the vertical flight; each item picks one at random.</summary>
    public BlobAnimationCurve[] FlyYCurves { get; set; } = [];

    /// <summary>Curves of the burst; each item picks one at random.</summary>
    public BlobAnimationCurve[] SpreadCurves { get; set; } = [];
    public float FlyDuration { get; set; } = 0.75f;
    public float FlyDurationRandomOffset { get; set; } = 0.2f;
    public BlobAnimationCurve AlphaCurve { get; set; } =
        new(new CurveKey(0, 0), new CurveKey(0.1f, 1), new CurveKey(0.9f, 1), new CurveKey(1, 0));
    public float ScaleDuration { get; set; } = 0.2f;
    public float ScaleDurationRandomOffset { get; set; }
    public BlobAnimationCurve ScaleCurve { get; set; } = Motion.Smooth;
    public float SpreadRadius { get; set; } = 200;
    public float SpreadDuration { get; set; } = 0.3f;
    public float SpreadMoveDuration { get; set; } = 0.3f;
    public float SpreadMoveRandomOffset { get; set; } = 0.1f;

    public void Animate(RectTransform? destinationTarget = null, int? itemsAmount = null, Action? onComplete = null)
    {
        Object.Active = true;
        var burst = InitSequence();
        ClearAllInstances();
        // Without a prepared item nothing flies, and onComplete isn't called.
        if (PreparedSources.Length == 0)
            return;
        var target = destinationTarget ?? DefaultDestinationTarget ?? Rect;
        // At least one item flies, even if zero is asked for. With 3 prepared and 5 wanted, 5 fly
        // if copies are allowed, otherwise 3.
        var count = Math.Clamp(
            itemsAmount ?? DefaultItemsAmount,
            1,
            AllowCreatingInstances ? int.MaxValue : PreparedSources.Length
        );
        for (var i = 0; i < count; i++)
            burst.Join(
                ItemAnimationSequence(i < PreparedSources.Length ? PreparedSources[i] : CreateSourceInstance(), target)
            );
        burst.OnComplete(() =>
        {
            // Comes before onComplete, which may start a new burst whose items this would hide.
            // Current is then no longer this burst, so the object stays active.
            ClearAllInstances();
            onComplete?.Invoke();
            if (DisableOnComplete && Current == burst)
                Object.Active = false;
        });
    }

    public void ClearAllInstances()
    {
        foreach (var item in PreparedSources)
            PutBack(item);
        foreach (var copy in _sourceInstances)
            copy.Object.Destroy();
        _sourceInstances.Clear();
    }

    protected override void OnEnabled()
    {
        if (AnimateOnEnable)
            Animate();
    }

    protected override void OnDisabled()
    {
        // Items moved under the canvas aren't hidden along with this object, so they have to be
        // fetched back here.
        Stop();
        ClearAllInstances();
    }

    static BlobAnimationCurve GetRandomCurveFromList(BlobAnimationCurve[] curves) =>
        curves.Length == 0 ? Motion.Smooth : curves[Random.Shared.Next(curves.Length)];

    RectTransform CreateSourceInstance()
    {
        // The first item has already been prepared for its own flight, so the copy relies on
        // ItemAnimationSequence to reset its place, scale and alpha.
        _sourceInstances.Add(PreparedSources[0].Object.Copy(Stage, Object).Get<RectTransform>()!);
        return _sourceInstances[^1];
    }

    Sequence ItemAnimationSequence(RectTransform item, RectTransform target)
    {
        // Set while the item is still a child of this object, where zero is the origin of the
        // burst.
        item.LocalPosition = Vector2.Zero;
        item.Object.Active = true;
        if (SetAsLastSibling)
            item.MoveUnder(Object.FindAbove<Canvas>()!.Object);
        item.Scale = Vector3.Zero;
        var flight = MathF.Max(0, Motion.RandomAround(FlyDuration, FlyDurationRandomOffset));
        // By default 0.2 to 0.3 s, so the burst is over when the flight starts at SpreadDuration.
        // A longer burst would write the position at the same time as the flight.
        var spread = MathF.Max(
            0,
            Motion.RandomBetween(SpreadMoveDuration - SpreadMoveRandomOffset, SpreadMoveDuration)
        );
        var (sin, cos) = MathF.SinCos(Motion.RandomBetween(0, MathF.Tau));
        // The root spreads the points evenly over the disc; without it they would crowd at the
        // centre. A random 0.25 gives half the radius, 100 of 200.
        var burstPosition = Rect.ToWorld(new Vector2(cos, sin) * MathF.Sqrt(Random.Shared.NextSingle()) * SpreadRadius);
        // The target's position is read now, so a target that moves later isn't followed. X and Y
        // get curves of their own, which can bend the path.
        var sequence = new Sequence()
            .Join(
                Tween
                    .To(() => item.Position, position => item.Position = position, burstPosition, spread)
                    .Eased(GetRandomCurveFromList(SpreadCurves))
            )
            .Join(item.ScaleTo(1, Motion.RandomAround(ScaleDuration, ScaleDurationRandomOffset)).Eased(ScaleCurve))
            .Insert(SpreadDuration, item.WorldXTo(target.Position.X, flight).Eased(GetRandomCurveFromList(FlyXCurves)))
            .Insert(SpreadDuration, item.WorldYTo(target.Position.Y, flight).Eased(GetRandomCurveFromList(FlyYCurves)));
        if (item.Object.Get<CanvasGroup>() is { } group)
        {
            group.Alpha = 0;
            // Spans burst and flight. A flight of 0.75 s gives 1.05 s, so by default the item is
            // opaque from about 0.1 to 0.95 s and has faded out on arrival.
            sequence.Insert(0, group.FadeTo(1, flight + SpreadDuration).Eased(AlphaCurve));
        }
        return sequence.OnComplete(() => PutBack(item));
    }

    void PutBack(RectTransform item)
    {
        item.Object.Active = false;
        if (item.Object.Parent != Object)
            item.Object.SetParent(Object);
        item.LocalPosition = Vector2.Zero;
    }
}
