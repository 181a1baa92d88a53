using Pexa.Utils.Animator;

namespace Pexa.Meta.PresentationModels;

/// <summary>The bounce of an element that appears. Durations are in seconds.</summary>
public sealed record AppearBounceConfiguration(
    string Name,
    BlobAnimationCurve BounceCurve,
    float FadeInDuration,
    float BounceDuration,
    float StartingScaleMultiplier,
    Vector2 Stretching
);

/// <summary>The bounce of a button that is pressed and released. Durations are in seconds.</summary>
public sealed record ButtonBounceConfiguration(
    string Name,
    float PressedScaleMultiplier,
    float PressDuration,
    float ReleaseDuration,
    Color HighlightColor,
    BlobAnimationCurve ReleaseBounceCurve,
    Vector2 ReleaseBounceStretching
);

public sealed record UIAnimationsConfig(
    AppearBounceConfiguration[] AppearBounceConfigurations,
    ButtonBounceConfiguration[] ButtonBounceConfigurations
)
{
    public AppearBounceConfiguration? GetAppearBounceConfiguration(string name) =>
        Array.Find(AppearBounceConfigurations, bounce => bounce.Name == name);

    public ButtonBounceConfiguration? GetButtonBounceConfiguration(string name) =>
        Array.Find(ButtonBounceConfigurations, bounce => bounce.Name == name);
}
