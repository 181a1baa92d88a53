namespace Pexa.Meta.Presenters.Launcher;

/// <summary>One of several texts, between two arrows. It goes round at its ends.</summary>
public sealed class Picker : UIElementBase
{
    readonly ReactiveEvent<int> _changed = new();
    string[] _options = [];

    public Button Previous { get; set; } = null!;
    public Button Next { get; set; } = null!;
    public LabelControl Value { get; set; } = null!;

    public int Index { get; private set; }

    /// <summary>Empty while there is nothing to pick.</summary>
    public string Text => _options.ElementAtOrDefault(Index) ?? "";

    /// <summary>Only by the arrows.</summary>
    public IObservable<int> Changed => _changed;

    /// <param name="chosen">The first is picked when none has this text.</param>
    public void SetOptions(IEnumerable<string> options, string? chosen = null)
    {
        _options = [.. options];
        Index = Math.Max(0, Array.IndexOf(_options, chosen));
        Previous.Interactable = Next.Interactable = _options.Length > 1;
        Value.SetBinding(LabelModel.Literal(Text));
    }

    protected override void OnAwake()
    {
        OnDestroyDisposables.Add(Previous.Clicked.Subscribe(_ => Step(-1)));
        OnDestroyDisposables.Add(Next.Clicked.Subscribe(_ => Step(1)));
    }

    void Step(int way)
    {
        Index = (Index + way + _options.Length) % _options.Length;
        Value.SetBinding(LabelModel.Literal(Text));
        _changed.Raise(Index);
    }
}
