namespace Pexa.Meta.Presenters.Animations;

/// <summary>Marks the panel of the pass for code that searches for it by its animator.</summary>
public sealed class FandraPassPanelAnimator : TweenAnimator;

/// <summary>Marks the glow of a reward of the pass for code that searches for it by its animator.</summary>
public sealed class FandraPassRewardGlowAnimator : TweenAnimator;
