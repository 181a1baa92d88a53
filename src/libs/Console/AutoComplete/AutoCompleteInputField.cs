namespace Kestro.DevConsole;

/// <summary>A text field that proposes the options beginning with the typed text.</summary>
public sealed class AutoCompleteInputField : SceneBehaviour
{
    readonly List<AutoCompleteOptionItem> _optionItems = [];
    readonly CompositeDisposable _listeners = [];
    IReadOnlyList<string> _options = [];
    AutoCompleteOptionItemsPool? _pool;
    bool _isSettingText;

    public InputField Field { get; set; } = null!;
    public ScrollRect Proposals { get; set; } = null!;
    public AutoCompleteOptionItem Option { get; set; } = null!;
    public Color ValidColor { get; set; }
    public Color InvalidColor { get; set; }

    /// <summary>Raised with the accepted text, whether or not it is one of the options.</summary>
    public event Action<string>? OnValueChanged;

    public void Initialize(IReadOnlyList<string> options)
    {
        _options = options;
        _pool = new AutoCompleteOptionItemsPool(Option, Proposals.Content.Object);
        _listeners.Add(Field.Changed.Where(_ => !_isSettingText).Subscribe(Propose));
        _listeners.Add(Field.Deselected.Subscribe(_ => Accept(Field.Text, notify: true)));
        _listeners.Add(Field.Submitted.Subscribe(_ => Proposals.Object.Active = false));
    }

    public void SetTextWithoutNotify(string text) => SetText(text, notify: false);

    public void Clear()
    {
        SetText("", notify: false);
        ReturnItems();
        _pool?.Dispose();
        _pool = null;
        _listeners.Clear();
    }

    void Propose(string text)
    {
        ReturnItems();
        string[] proposals =
        [
            .. _options
                .Where(option => option.StartsWith(text, StringComparison.OrdinalIgnoreCase))
                .Order(StringComparer.InvariantCulture),
        ];
        var isComplete = proposals.Length == 1 && _options.Contains(text);
        Proposals.Object.Active = !string.IsNullOrWhiteSpace(text) && proposals.Length > 0 && !isComplete;
        if (!Proposals.Object.Active)
            return;
        foreach (var proposal in proposals)
        {
            var item = _pool!.Rent();
            item.Initialize(proposal, () => SetText(proposal, notify: true));
            _optionItems.Add(item);
        }
        Proposals.JumpTo(default);
    }

    void ReturnItems()
    {
        foreach (var item in _optionItems)
            _pool!.Return(item);
        _optionItems.Clear();
    }

    void SetText(string text, bool notify)
    {
        Proposals.Object.Active = false;
        _isSettingText = true;
        Field.Text = text;
        _isSettingText = false;
        Accept(text, notify);
    }

    void Accept(string text, bool notify)
    {
        var isValid = !string.IsNullOrWhiteSpace(text) && _options.Contains(text);
        Field.Object.Get<Graphic>()!.Color = isValid ? ValidColor : InvalidColor;
        if (notify)
            OnValueChanged?.Invoke(text);
    }
}
