using Kestro.Localization;

namespace Kestro.UI.Base;

/// <summary>A label that shows the text of a key in the player's language, and changes when the player selects another
/// language.</summary>
public abstract class TextWrapperBase : TextPic, IRectListener, IKnowsItsSource
{
    string? _alias;
    string[]? _args;
    (TextFont? Font, int Weight)? _baseFont;
    bool _isAwake;

    public event Action? OnTextChage;

    public LocalizationTextCase LocalizationTextCase { get; set; }

    /// <summary>Maximum length of a line in letters; 0 for no limit.</summary>
    public int MaxLineLength { get; set; }

    /// <summary>Largest width that the label requests from a layout; -1 for no limit.</summary>
    public float MaxWidthInLayout { get; set; } = -1;
    public float MaxHeightInLayout { get; set; } = -1;

    /// <summary>Whether the label uses the font of its language's script for all its text, including Latin letters and
    /// digits. Otherwise such fonts are used only for letters that the label's own font lacks.</summary>
    public bool WearsScriptFont { get; set; }

    /// <summary>The last text that was created from a key.</summary>
    public string Localization { get; private set; } = "";

    /// <summary>Position in a template where the label was last described.</summary>
    public string Source { get; private set; } = "";
    public bool ControledLabel { get; private set; }
    public bool HasAlias => !string.IsNullOrEmpty(_alias);

    public string? Alias
    {
        get => _alias;
        set
        {
            _alias = value;
            UpdateText();
        }
    }

    public string[]? Args
    {
        get => _args;
        set
        {
            _args = value?.ToArray();
            UpdateText();
        }
    }

    /// <summary>A finished text. Setting it makes the label forget its key, so a change of language leaves the text
    /// alone.</summary>
    public override string Text
    {
        get => base.Text;
        set
        {
            _alias = null;
            Show(value);
        }
    }

    public float Alpha
    {
        get => Color.A;
        set => Color = Color.WithAlpha(value);
    }
    public override float PreferredWidth => Capped(base.PreferredWidth, MaxWidthInLayout);
    public override float PreferredHeight => Capped(base.PreferredHeight, MaxHeightInLayout);

    /// <summary>Null while the label is part of a template.</summary>
    protected abstract ILocalizationProvider? LocalizationProvider { get; }

    public void SetAlias(string? alias, params string[]? args)
    {
        _args = args;
        Alias = alias;
    }

    public void SetSource(string position) => Source = position;

    /// <summary>Fixes the current line breaks, so that they stay whatever the width becomes. A change of language still
    /// changes the text.</summary>
    public void BakeLineBreak() => Show(LocalizationHelper.BakeLineBreak(GetLinesStartCharIndices(), Text));

    public List<int> GetLinesStartCharIndices() => [.. Lines.ToArray().Select(line => line.First)];

    public void OnRectChanged()
    {
        if (HasAlias && LocalizationProvider?.Language == ExtSystemLanguage.Thai)
            Show(UpdateThaiLineBreaks(Text));
    }

    /// <summary>Returns the font for a language, or null for the label's own font.</summary>
    protected virtual TextFont? FontFor(ExtSystemLanguage language) =>
        language switch
        {
            ExtSystemLanguage.Thai => UserInterface.Of(Stage.Picture).Fonts.ThaiFont,
            ExtSystemLanguage.Hindi => UserInterface.Of(Stage.Picture).Fonts.hindiFont,
            _ => null,
        };

    protected virtual void Show(string text)
    {
        if (WearsScriptFont && LocalizationProvider is { } provider)
            ApplyScriptFont(FontFor(provider.Language));
        base.Text = LocalizationHelper.WordWrap(MaxLineLength, text);
        ControledLabel = true;
        OnTextChage.InvokeSafe();
    }

    protected override void OnAwake()
    {
        _isAwake = true;
        LocalizationProvider?.LanguageSwitched += UpdateText;
        UpdateText();
    }

    protected override void OnDestroyed() => LocalizationProvider?.LanguageSwitched -= UpdateText;

    protected override void OnCopied()
    {
        base.OnCopied();
        _isAwake = false;
    }

    void ApplyScriptFont(TextFont? font)
    {
        _baseFont ??= (Font, Weight);
        Font = font ?? _baseFont.Value.Font;
        if (font == null)
            Weight = _baseFont.Value.Weight;
    }

    static float Capped(float length, float limit) => limit < 0 ? length : MathF.Min(length, limit);

    string UpdateThaiLineBreaks(string text) =>
        LocalizationHelper.UpdateThaiLineBreaks(text, Show, GetLinesStartCharIndices);

    void UpdateText()
    {
        if (!_isAwake || LocalizationProvider is not { } provider)
            return;
        if (!LocalizationHelper.TryLocalizeText(provider, _alias, _args, out var text))
            return;
        if (provider.Language == ExtSystemLanguage.Thai)
            text = UpdateThaiLineBreaks(text);
        Localization = LocalizationHelper.UpdateTextCase(text, LocalizationTextCase);
        Show(Localization);
    }
}
