using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>A text field that the player types into.</summary>
/// <param name="inputValidate">Gets the text so far, the cursor's position and the typed character. Returns the
/// character to insert, or '\0' for none.</param>
public sealed class InputTextPresentationModel(
    int characterLimit,
    string? initValue = null,
    Func<string, int, char, char>? inputValidate = null,
    TextContent contentType = default,
    bool activateOnBind = false
) : IDisposable
{
    readonly ReactiveProperty<bool> _selected = new();
    readonly ReactiveProperty<string> _currentValue = new("");
    readonly ReactiveEvent<Unit> _onClearText = new();
    readonly ReactiveProperty<bool> _isActive = new(true);
    readonly ReactiveEvent<bool> _onInputState = new();

    public bool ActivateOnBind => activateOnBind;
    public int CharacterLimit => characterLimit;
    public string InitValue => initValue ?? "";
    public Func<string, int, char, char>? InputValidate => inputValidate;
    public TextContent ContentType => contentType;
    public IReadOnlyReactiveProperty<string> CurrentValue => _currentValue;
    public IReadOnlyReactiveProperty<bool> IsActive => _isActive;

    /// <summary>Emits each change between selected and not selected, but nothing on subscription.</summary>
    public IObservable<bool> OnSelectInput => _selected.Skip(1);
    public IReadOnlyReactiveProperty<bool> OnSelectInputValue => _selected;
    public IObservable<Unit> OnClearText => _onClearText;

    /// <summary>Asks the view to begin or to end the typing.</summary>
    public IObservable<bool> OnInputState => _onInputState;

    /// <summary>Selects the field. Returns false if the field isn't active.</summary>
    public bool SelectInput() => TrySetSelected(true);

    public bool DeselectInput() => TrySetSelected(false);

    /// <summary>The view calls this with the whole text after every edit.</summary>
    public void SetValue(string text) => _currentValue.Value = text;

    public void ClearText() => _onClearText.Raise();

    public void ChangeActiveStatus(bool isActive) => _isActive.Value = isActive;

    public void TriggerInputState(bool isTyping) => _onInputState.Raise(isTyping);

    public void Dispose()
    {
        _currentValue.Dispose();
        _isActive.Dispose();
    }

    bool TrySetSelected(bool selected)
    {
        if (!_isActive.Value)
            return false;
        _selected.Value = selected;
        return true;
    }
}
