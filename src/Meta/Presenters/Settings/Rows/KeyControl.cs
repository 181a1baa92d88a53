/*
 * Shows the key of a control setting, either as text on a cap or as a sprite, and passes clicks to
 * the model. The path is read once per binding.
 */
namespace Pexa.Meta.Presenters.Settings;

public sealed class KeyControl : RegulatoryElementControl<KeyControlModel>
{
    public Button Touchzone { get; set; } = null!;
    public ExtendedImage KeyImage { get; set; } = null!;
    public SceneObject Cap { get; set; } = null!;
    public Label CapText { get; set; } = null!;

    protected override void Bind(KeyControlModel model, CompositeDisposable bindings)
    {
        var path = model.KeySpritePath;
        Cap.Active = path.StartsWith(KeyCodeIconsConfig.KeyCap, StringComparison.Ordinal);
        KeyImage.Object.Active = !Cap.Active;
        // Whatever follows the prefix is the text: with a prefix of "cap/", the path "cap/Q" would
        // show "Q".
        if (Cap.Active)
            CapText.Set(path.AsSpan(KeyCodeIconsConfig.KeyCap.Length));
        else
            KeyImage.LoadSpriteByPath(path);
        bindings.Add(Touchzone.Clicked.Subscribe(_ => model.Click()));
    }
}
