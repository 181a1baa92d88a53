namespace Pexa.Meta.Presenters.Animations;

/// <summary>Marks the pass' panel for those who look for it by its animator.</summary>
public sealed class FandraPassPanelAnimator : TweenAnimator;

/// <summary>The same for the glow of a reward.</summary>
public sealed class FandraPassRewardGlowAnimator : TweenAnimator;
