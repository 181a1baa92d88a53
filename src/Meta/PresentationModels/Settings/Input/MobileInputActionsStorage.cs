using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>How far a finger turns the camera.</summary>
public interface IMobileInputActionsStorage
{
    Vector2 GetSensitivity();

    /// <summary>Back to what was authored.</summary>
    void Reset();

    void SetSensitivity(float scale);
}

public sealed class MobileInputActionsStorage(ICommonInputProvider input)
    : BaseInputActionsStorage,
        IMobileInputActionsStorage
{
    InputAction Look => input.Controls.Mobile.FreeLook;

    public Vector2 GetSensitivity() => GetPreprocessorParams(Look, path: null, PreprocessorType.Scale);

    public void Reset() => ResetPreprocessorParams(Look, path: null, PreprocessorType.Scale);

    public void SetSensitivity(float scale) =>
        SetPreprocessorParams(Look, null, PreprocessorType.Scale, FormattableString.Invariant($"factor={scale}"));
}
