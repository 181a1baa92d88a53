using System.Reactive.Disposables;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.Prompts;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Account;

/// <summary>Hands one key on from button to button with the stick, where there are more buttons than keys.</summary>
public sealed class ButtonMenu : UIElementBase
{
    IVirtualPromptButtonFactory _promptButtonFactory = null!;
    int _current;

    /// <summary>In the order in which they stand. Their models name no keys.</summary>
    public ButtonControl[] Entries { get; set; } = [];

    [Inject]
    public void SetDependency(IVirtualPromptButtonFactory promptButtonFactory) => _promptButtonFactory = promptButtonFactory;

    /// <summary>After the buttons are bound, which takes their keys away.</summary>
    public IDisposable Begin()
    {
        Choose(0);
        return _promptButtonFactory
            .Create(UiKeyCommand.LeftStickAxis, true, Object, BottomPanelHintInfo.BottomPanelNavigationHint, ClickSoundType.Common)
            .OnClickWithDirectionValidation(_ => true)
            .Subscribe(to => Choose(_current + (to is GridNavDirection.Up or GridNavDirection.Left ? -1 : 1)));
    }

    void Choose(int index)
    {
        var shown = Entries.Where(entry => entry.Object.Active).ToList();
        _current = Math.Clamp(index, 0, shown.Count - 1);
        foreach (var entry in shown)
            entry.Prompt?.SetAliasAndRegisterButton(entry == shown[_current] ? UiKeyCommand.Continue : UiKeyCommand.Empty);
    }
}
