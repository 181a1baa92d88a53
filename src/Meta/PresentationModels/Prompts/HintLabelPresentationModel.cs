namespace Pexa.Meta.PresentationModels;

/// <summary>A hint that tells touch players to tap, and names a key to others.</summary>
public interface IHintLabelPresentationModel
{
    /// <summary>The name of the view's state: <c>Touch</c> or <c>Key</c>.</summary>
    IObservable<string> State { get; }
}

public sealed class HintLabelPresentationModel(IPromptButtonsProvider promptButtonsProvider)
    : IHintLabelPresentationModel
{
    public const string TOUCH_STATE = "Touch";
    public const string KEY_STATE = "Key";

    public IObservable<string> State =>
        promptButtonsProvider.CurrentUIVisualType.Select(type =>
            type == InputDeviceType.Touch ? TOUCH_STATE : KEY_STATE
        );
}
