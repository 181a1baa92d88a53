/*
 * Keeps the bottom panel's hints in step with the registered buttons and the input device. A
 * change of either rebuilds the whole container through one reused builder. The property holds
 * null until the first build, which needs Initialize.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>The key hints of the panel at the bottom of the screen.</summary>
public interface IBottomPanelWidgetPresentationModel
{
    IReadOnlyReactiveProperty<BottomPanelContainer?> ObserveButtons { get; }
}

/// <summary>Lists the hints of all registered buttons, for the input device that the player uses at present.</summary>
public sealed class BottomPanelWidgetPresentationModel(
    BottomPanelConfig config,
    IPromptButtonPresentationModelFactory factory,
    IInputDeviceDetector inputDeviceDetector,
    IPromptButtonsProvider promptButtonsProvider
) : IBottomPanelWidgetPresentationModel, IInitializable, IDisposable
{
    readonly ReactiveProperty<BottomPanelContainer?> _currentHints = new();
    readonly BottomPanelHintsBuilder _hintsBuilder = new(factory, config);
    IDisposable? _subscription;

    public IReadOnlyReactiveProperty<BottomPanelContainer?> ObserveButtons => _currentHints;

    /// <summary>
    /// The debounce turns a burst of registrations, as when a menu opens, into one rebuild, and the
    /// device is read after it. Device changes are merged in behind the debounce, so they rebuild
    /// at once.
    /// </summary>
    public void Initialize() =>
        _subscription = promptButtonsProvider
            .PromptButtons.Counts.DebounceFrames(2)
            .Select(_ => inputDeviceDetector.CurrentDeviceType.Value)
            .Merge(inputDeviceDetector.CurrentDeviceType)
            .Subscribe(device => _currentHints.Value = BuildFor(device));

    public void Dispose()
    {
        _currentHints.Dispose();
        _subscription?.Dispose();
    }

    BottomPanelContainer BuildFor(InputDeviceType device)
    {
        // The builder outlives a build; without this the previous hints would appear again.
        _hintsBuilder.Clear();
        // Touch has no keys to name, so it gets a container with two empty sides, not null.
        if (device == InputDeviceType.KeyboardMouse || device.IsGamepad())
            foreach (var button in promptButtonsProvider.PromptButtons)
                if (button.BottomPanelHintInfo is { } hint && hint.IsDeviceTypeValid(device))
                    _hintsBuilder
                        .Add(button.Key, button.DecorativeKey, hint.HintAlias, black: false)
                        .AttachTo(config.GetKeyAnchor(button.Key));
        return _hintsBuilder.BuildFor(device);
    }
}
