/*
 * Creates the models that show a key's icon and label. The factory's overloads form a chain: a
 * command becomes its name, the name becomes the device's button, the button becomes an icon path,
 * and the path goes into a model. Decorative keys join the chain at the icon step. Whoever
 * receives a model has to dispose it.
 */
using Engine.Input;

namespace Pexa.Meta.PresentationModels;

/// <summary>The icon of a key, with a label that says what the key does.</summary>
public interface IPromptButtonPresentationModel : IPoolablePresentationModel, IDisposable
{
    IReadOnlyReactiveProperty<bool> IsEnable { get; }

    /// <summary>Whether the key has to be held.</summary>
    IReadOnlyReactiveProperty<bool> IsContinuous { get; }

    /// <summary>The path of the icon's sprite; an empty path hides the icon.</summary>
    IReadOnlyReactiveProperty<string> PromptIcon { get; }
    /// <summary>
    /// Null when the icon stands alone, as in the models that PromptButtonsProvider creates.
    /// </summary>
    IReadOnlyReactiveProperty<ILabelModel?> Label { get; }
    IReadOnlyReactiveProperty<float> ContinuousProgress { get; }
}

/// <summary>
/// The factory passes only a path and a label, so its models are disabled, not continuous and at
/// progress 0. No member changes these values after construction.
/// </summary>
public sealed class PromptButtonPresentationModel(
    string promptIconPath,
    ILabelModel? label,
    bool isEnable = false,
    float continuousProgress = 0,
    bool isContinuous = false
) : IPromptButtonPresentationModel
{
    readonly ReactiveProperty<bool> _isEnable = new(isEnable);
    readonly ReactiveProperty<bool> _isContinuous = new(isContinuous);
    readonly ReactiveProperty<string> _promptIcon = new(promptIconPath);
    readonly ReactiveProperty<ILabelModel?> _label = new(label);
    readonly ReactiveProperty<float> _continuousProgress = new(continuousProgress);

    public PoolableComponentType Type => PoolableComponentType.InputPrompt;
    public IReadOnlyReactiveProperty<bool> IsEnable => _isEnable;
    public IReadOnlyReactiveProperty<bool> IsContinuous => _isContinuous;
    public IReadOnlyReactiveProperty<string> PromptIcon => _promptIcon;
    public IReadOnlyReactiveProperty<ILabelModel?> Label => _label;
    public IReadOnlyReactiveProperty<float> ContinuousProgress => _continuousProgress;

    public void Dispose()
    {
        _isEnable.Dispose();
        _isContinuous.Dispose();
        _promptIcon.Dispose();
        _label.Dispose();
        _continuousProgress.Dispose();
    }
}

public interface IPromptButtonPresentationModelFactory
{
    IPromptButtonPresentationModel Create(
        UiKeyCommand command,
        InputDeviceType deviceType,
        ILabelModel? label,
        bool black
    );
    IPromptButtonPresentationModel Create(string command, InputDeviceType deviceType, ILabelModel? label, bool black);
    IPromptButtonPresentationModel CreateDecorative(
        DecorativeKey decorativeKey,
        InputDeviceType deviceType,
        ILabelModel? label,
        bool black
    );
    /// <summary>
    /// Takes a finished icon path, unlike the four-argument overload, whose string is a command
    /// name.
    /// </summary>
    IPromptButtonPresentationModel Create(string path, ILabelModel? label);
}

public sealed class PromptButtonPresentationModelFactory(
    ICommonInputProvider inputProvider,
    KeyCodeIconsConfig icons,
    InputDevices devices
) : IPromptButtonPresentationModelFactory
{
    /// <summary>
    /// The enum member's name has to match the command name that the input provider knows.
    /// </summary>
    public IPromptButtonPresentationModel Create(
        UiKeyCommand command,
        InputDeviceType deviceType,
        ILabelModel? label,
        bool black
    ) => Create(command.ToString(), deviceType, label, black);

    public IPromptButtonPresentationModel Create(
        string command,
        InputDeviceType deviceType,
        ILabelModel? label,
        bool black
    ) => Create(PathOf(inputProvider.GetButtonName(command, deviceType), deviceType, black), label);

    /// <summary>
    /// No input action is looked up, but the icon name still goes through the device's icon table.
    /// A keyboard without an entry for "stick" would show the key cap "cap:Stick".
    /// </summary>
    public IPromptButtonPresentationModel CreateDecorative(
        DecorativeKey decorativeKey,
        InputDeviceType deviceType,
        ILabelModel? label,
        bool black
    ) => Create(PathOf(icons.GetDecorativeKeyIcon(decorativeKey), deviceType, black), label);

    public IPromptButtonPresentationModel Create(string path, ILabelModel? label) =>
        new PromptButtonPresentationModel(path, label);

    /// <summary>
    /// A null key is treated as an empty name, which normally ends in a logged error and an empty
    /// path, so the icon is hidden. A device without an icon table throws
    /// ArgumentOutOfRangeException.
    /// </summary>
    string PathOf(string? key, InputDeviceType deviceType, bool black) =>
        icons.GetKeyImagePath(key, black, deviceType, devices);
}
