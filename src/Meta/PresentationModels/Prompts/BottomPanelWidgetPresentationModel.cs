namespace Pexa.Meta.PresentationModels;

public sealed record BottomPanelContainer(
    IReadOnlyList<IPoolablePresentationModel> Left,
    IReadOnlyList<IPoolablePresentationModel> Right
);

/// <summary>What the keys do, for the strip along the bottom.</summary>
public interface IBottomPanelWidgetPresentationModel
{
    IReadOnlyReactiveProperty<BottomPanelContainer?> ObserveButtons { get; }
}

/// <summary>Lists the hints of the buttons that are registered, for the device in the hand.</summary>
public sealed class BottomPanelWidgetPresentationModel(
    BottomPanelConfig config,
    IPromptButtonPresentationModelFactory factory,
    IInputDeviceDetector inputDeviceDetector,
    IPromptButtonsProvider promptButtonsProvider
) : IBottomPanelWidgetPresentationModel, IInitializable, IDisposable
{
    readonly ReactiveProperty<BottomPanelContainer?> _currentHints = new();
    IDisposable? _subscription;

    public IReadOnlyReactiveProperty<BottomPanelContainer?> ObserveButtons => _currentHints;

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
        var hasKeys = device == InputDeviceType.KeyboardMouse || device.IsGamepad();
        var sides = promptButtonsProvider
            .PromptButtons.Where(button => hasKeys && button.BottomPanelHintInfo?.IsDeviceTypeValid(device) == true)
            .OrderBy(button => config.GetPriority(button.Key))
            .ToLookup(button => config.GetKeyAnchor(button.Key), button => HintOf(button, device));
        return new BottomPanelContainer(
            [.. sides[BottomPanelConfig.Anchor.Left]],
            [.. sides[BottomPanelConfig.Anchor.Right]]
        );
    }

    IPromptButtonPresentationModel HintOf(IPromptButton button, InputDeviceType device)
    {
        var label = LabelModel.Alias(button.BottomPanelHintInfo!.HintAlias);
        return button.DecorativeKey == DecorativeKey.None
            ? factory.Create(button.Key, device, label, black: false)
            : factory.CreateDecorative(button.DecorativeKey, device, label, black: false);
    }
}
