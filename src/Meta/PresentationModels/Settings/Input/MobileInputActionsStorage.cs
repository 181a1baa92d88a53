/*
 * Reads and writes the Scale processor of the mobile camera action through the helpers of the base
 * class. It stores nothing itself, so a caller that wants a value to last has to keep it
 * elsewhere.
 */
using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>Reads and changes how far a swipe turns the camera.</summary>
public interface IMobileInputActionsStorage
{
    Vector2 GetSensitivity();

    /// <summary>Restores the original sensitivity of the binding.</summary>
    void Reset();

    void SetSensitivity(float scale);
}

public sealed class MobileInputActionsStorage(ICommonInputProvider input)
    : BaseInputActionsStorage,
        IMobileInputActionsStorage
{
    InputAction CameraAction => input.Controls.Mobile.FreeLook;

    public Vector2 GetSensitivity() => GetPreprocessorParams(CameraAction, path: null, PreprocessorType.Scale);

    public void Reset() => ResetPreprocessorParams(CameraAction, path: null, PreprocessorType.Scale);

    /// <summary>
    /// Invariant formatting gives "factor=0.5"; a culture with a decimal comma would give
    /// "factor=0,5", where the comma would read as the start of another argument.
    /// </summary>
    public void SetSensitivity(float scale) =>
        SetPreprocessorParams(
            CameraAction,
            null,
            PreprocessorType.Scale,
            FormattableString.Invariant($"factor={scale}")
        );
}
