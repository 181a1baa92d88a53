namespace Kestro.DevConsole;

/// <summary>Shows one proposal. Clicks are handled every quarter of a second, and several clicks within that time count
/// as one.</summary>
public sealed class AutoCompleteOptionItem : SceneBehaviour
{
    const float ClickWindow = 0.25f;

    readonly SerialDisposable _disposable = new();

    public Label Title { get; set; } = null!;
    public Button Button { get; set; } = null!;

    public void Initialize(string value, Action onSelect)
    {
        Object.Name = value;
        Title.Text = value;
        _disposable.Disposable = Button
            .Clicked.Sample(Streams.Every(ClickWindow, unscaled: true))
            .Subscribe(_ => onSelect());
    }

    protected override void OnDisabled() => _disposable.Disposable = null;

    protected override void OnDestroyed() => _disposable.Dispose();
}

sealed class AutoCompleteOptionItemsPool(AutoCompleteOptionItem prefab, SceneObject parent) : IDisposable
{
    readonly Stack<AutoCompleteOptionItem> _idle = [];

    /// <summary>Returns an item, placed after those that were rented before.</summary>
    public AutoCompleteOptionItem Rent()
    {
        if (!_idle.TryPop(out var item))
            item = prefab.Object.Copy(parent.Stage!, parent).Get<AutoCompleteOptionItem>()!;
        item.Object.SiblingIndex = int.MaxValue;
        item.Object.Active = true;
        return item;
    }

    public void Return(AutoCompleteOptionItem item)
    {
        item.Object.Active = false;
        _idle.Push(item);
    }

    public void Dispose()
    {
        while (_idle.TryPop(out var item))
            item.Object.Destroy();
    }
}
