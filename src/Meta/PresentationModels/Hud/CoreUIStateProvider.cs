namespace Pexa.Meta.PresentationModels;

public enum CoreUIShowState
{
    ShowAll,
    HideControls,
    HideUI,
    HideDebugUI,
    HideAll,
}

/// <summary>Says which layers of the user interface are drawn over a match.
/// Testers hide them for a clear picture.</summary>
public interface ICoreUIStateProvider
{
    IReadOnlyReactiveProperty<bool> ShowControls { get; }
    IReadOnlyReactiveProperty<bool> ShowCanvases { get; }
    IReadOnlyReactiveProperty<bool> ShowDebugCanvases { get; }
    void SetUIState(CoreUIShowState uiState);
}

public sealed class CoreUIStateProvider : ICoreUIStateProvider, IDisposable
{
    readonly ReactiveProperty<bool> _showControls = new(true);
    readonly ReactiveProperty<bool> _showCanvases = new(true);
    readonly ReactiveProperty<bool> _showDebugCanvases = new(true);

    public CoreUIStateProvider(CoreUIShowState initialState) => SetUIState(initialState);

    public IReadOnlyReactiveProperty<bool> ShowControls => _showControls;
    public IReadOnlyReactiveProperty<bool> ShowCanvases => _showCanvases;
    public IReadOnlyReactiveProperty<bool> ShowDebugCanvases => _showDebugCanvases;

    public void SetUIState(CoreUIShowState uiState)
    {
        _showControls.Value = uiState is not (CoreUIShowState.HideControls or CoreUIShowState.HideAll);
        _showCanvases.Value = uiState is not (CoreUIShowState.HideUI or CoreUIShowState.HideAll);
        _showDebugCanvases.Value = uiState is not (CoreUIShowState.HideDebugUI or CoreUIShowState.HideAll);
    }

    public void Dispose()
    {
        _showControls.Dispose();
        _showCanvases.Dispose();
        _showDebugCanvases.Dispose();
    }
}
