using Engine.UI;
using Kestro.Localization;

namespace Pexa.Client.UI;

/// <summary>Brings the text tables to the views that a level sets up, which no container makes.</summary>
public sealed class WorldTextSource : SceneBehaviour
{
    public ILocalizationProvider? Localization { get; private set; }

    public void SetDependency(ILocalizationProvider localization) => Localization = localization;
}

/// <summary>Keeps the label beside it in the player's language. On a stage without texts the label keeps its own words.</summary>
public sealed class WorldText : SceneBehaviour
{
    ILocalizationProvider? _localization;

    public string Alias { get; set; } = "";

    protected override void OnEnabled()
    {
        _localization = Stage.Find<WorldTextSource>()?.Localization;
        if (_localization == null)
            return;
        _localization.LanguageSwitched += Show;
        Show();
    }

    protected override void OnDisabled() => _localization?.LanguageSwitched -= Show;

    void Show() => Object.Get<Label>()!.Text = _localization!.Get(Alias);
}
