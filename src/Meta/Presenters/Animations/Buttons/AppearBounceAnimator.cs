namespace Pexa.Meta.Presenters.Animations;

/// <summary>Pops its object into sight: it fades and grows in, then stretches once.</summary>
public sealed class AppearBounceAnimator : TweenAnimator
{
    UIAnimationsConfig _config = null!;

    /// <summary>Name of this animation's settings in <see cref="UIAnimationsConfig"/>.</summary>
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
        // Completes an appearance that is still running; otherwise its half-grown scale would be taken for the final
        // one.
        var appear = InitSequence(true);
        if (_config.GetAppearBounceConfiguration(AppearBounce) is not { } settings)
            return appear;
        var scale = Rect.Scale;
        appear
            .Append(delay)
            .Append(Group.FadeTo(Group.Alpha, settings.FadeInDuration))
            .Join(Rect.ScaleTo(scale, settings.FadeInDuration))
            .Append(
                Rect.ScaleTo(scale + new Vector3(settings.Stretching, 0), settings.BounceDuration)
                    .Eased(settings.BounceCurve)
            );
        Group.Alpha = 0;
        Rect.Scale = scale * settings.StartingScaleMultiplier;
        return appear;
    }

    protected override void OnEnabled()
    {
        if (AnimateOnEnable && AppearBounce != "")
            AnimateAppear();
    }

    protected override void OnDisabled() => Stop(true);
}

/// <summary>Lets several objects appear one after the other, like a wave.</summary>
public sealed class AppearAnimationGroup : IOwnedData
{
    public AppearBounceAnimator[] Animators { get; set; } = [];

    /// <param name="animators">Animators to play; <see cref="Animators"/> if null.</param>
    /// <param name="animatorsRoot">All active animators below this object are played too.</param>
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

/// <summary>
/// Opens the customisation window in three waves: its frame, its cards and its tabs. Each part is moved by its own
/// <see cref="AppearBounceAnimator"/>.
/// </summary>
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
