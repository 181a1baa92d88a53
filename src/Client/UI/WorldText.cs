using Engine.Input;
using Engine.UI;
using Kestro.Localization;

namespace Pexa.Client.UI;

/// <summary>Gives localized texts to views that a level places in the world, since no dependency container creates
/// those.</summary>
public sealed class WorldTextSource : SceneBehaviour
{
    public ILocalizationProvider? Localization { get; private set; }

    public void SetDependency(ILocalizationProvider localization) => Localization = localization;
}

/// <summary>Shows a localized text in the label on the same object. Without localization the label keeps its own
/// text.</summary>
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

/// <summary>Replaces the English letter of a key in the label on the same object with the one that the player's keyboard
/// has there.</summary>
public sealed class PlayersKey : SceneBehaviour
{
    protected override void OnStart()
    {
        var label = Object.Get<Label>()!;
        if (Keys.TryParse(label.Text, out var key))
            label.Text = UserInterface.Of(Stage.Picture).Devices.LetterOf(key) ?? label.Text;
    }
}

/// <summary>Shows the button of a pad in the image on the same object as the player's pad has it: some have shapes in place
/// of letters.</summary>
public sealed class PlayersButton : SceneBehaviour
{
    protected override void OnStart()
    {
        var ui = UserInterface.Of(Stage.Picture);
        var image = Object.Get<Image>()!;
        var shape = $"keys/shapes/{image.Sprite?.Name}";
        if (
            ui.Devices.Gamepads.Any(pad => pad is { Connected: true, Layout: not PadLayout.XInput })
            && ui.Sprites.Exists(shape)
        )
            image.Sprite = ui.Sprites[shape];
    }
}
