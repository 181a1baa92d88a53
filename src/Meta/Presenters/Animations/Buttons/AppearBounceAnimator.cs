namespace Pexa.Meta.Presenters.Animations;

/// <summary>Pops its object into sight: it fades and grows in, then stretches once.</summary>
public sealed class AppearBounceAnimator : TweenAnimator
{
    UIAnimationsConfig _config = null!;

    /// <summary>The name of its numbers in the configuration.</summary>
    public string AppearBounce { get; set; } = "Default";
    public bool AnimateOnEnable { get; set; } = true;
    public float AppearDelay { get; set; }
    public CanvasGroup Group { get; set; } = null!;

    public void SetDependency(UIAnimationsConfig config) => _config = config;

    public void AnimateAppear() => AnimateAppear(AppearDelay);

    public void AnimateAppear(float delay) => AppearBounceSequence(delay);

    public void StopAnimation(bool complete) => Stop(complete);

    public Sequence AppearBounceSequence(float delay)
    {
        // One under way is completed first, or what it had reached would count as the rest.
        var appear = InitSequence(true);
        if (_config.GetAppearBounceConfiguration(AppearBounce) is not { } look)
            return appear;
        var scale = Rect.Scale;
        appear
            .Append(delay)
            .Append(Group.FadeTo(Group.Alpha, look.FadeInDuration))
            .Join(Rect.ScaleTo(scale, look.FadeInDuration))
            .Append(Rect.ScaleTo(scale + new Vector3(look.Stretching, 0), look.BounceDuration).Eased(look.BounceCurve));
        Group.Alpha = 0;
        Rect.Scale = scale * look.StartingScaleMultiplier;
        return appear;
    }

    protected override void OnEnabled()
    {
        if (AnimateOnEnable && AppearBounce != "")
            AnimateAppear();
    }

    protected override void OnDisabled() => Stop(true);
}

/// <summary>Lets many things appear as a wave.</summary>
public sealed class AppearAnimationGroup : IOwnedData
{
    public AppearBounceAnimator[] Animators { get; set; } = [];

    /// <param name="animators">Its own unless given.</param>
    /// <param name="animatorsRoot">The active ones below it follow.</param>
    public void AnimateAppear(
        IEnumerable<AppearBounceAnimator>? animators = null,
        SceneObject? animatorsRoot = null,
        bool reverse = false,
        float delay = 0,
        float interval = 0.03f,
        bool useOwnDelay = false
    )
    {
        List<AppearBounceAnimator> all = [.. animators ?? Animators];
        animatorsRoot?.FindAll(all, inactiveToo: false);
        foreach (var (index, animator) in (reverse ? all.Distinct().Reverse() : all.Distinct()).Index())
            animator.AnimateAppear(useOwnDelay ? animator.AppearDelay : delay + interval * index);
    }
}

/// <summary>The customisation window comes in waves: its frame, its cards, its tabs. Each part moves by
/// itself.</summary>
public sealed class CustomizationWindowAnimator : WindowAnimator
{
    public AppearAnimationGroup BaseAppearGroup { get; set; } = new();
    public float CardsAppearInterval { get; set; } = 0.03f;
    public float TabsAppearInterval { get; set; } = 0.03f;
    public SceneObject TabsHolder { get; set; } = null!;
    public SceneObject CardsHolder { get; set; } = null!;

    protected override Sequence OpenAnimation()
    {
        BaseAppearGroup.AnimateAppear(useOwnDelay: true);
        BaseAppearGroup.AnimateAppear([], CardsHolder, interval: CardsAppearInterval);
        BaseAppearGroup.AnimateAppear([], TabsHolder, interval: TabsAppearInterval);
        return InitSequence();
    }

    protected override Tween CloseAnimation() => InitSequence();
}
