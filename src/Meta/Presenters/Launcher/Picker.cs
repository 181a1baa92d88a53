namespace Pexa.Meta.Presenters.Launcher;

/// <summary>
/// Lets the player select one of several texts with two arrows. After the last text comes the first again.
/// </summary>
public sealed class Picker : UIElementBase
{
    readonly ReactiveEvent<int> _changed = new();
    string[] _options = [];

    public Button Previous { get; set; } = null!;
    public Button Next { get; set; } = null!;
    public LabelControl Value { get; set; } = null!;

    public int Index { get; private set; }

    /// <summary>The selected text; empty if there are no options.</summary>
    public string Text => _options.ElementAtOrDefault(Index) ?? "";

    /// <summary>Raised with the new index when an arrow changes the selection.</summary>
    public IObservable<int> Changed => _changed;

    /// <param name="chosen">Text to select. If it isn't among the options, the first of them is selected.</param>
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

    void Step(int direction)
    {
        Index = (Index + direction + _options.Length) % _options.Length;
        Value.SetBinding(LabelModel.Literal(Text));
        _changed.Raise(Index);
    }
}
