/*
 * Steps through the main menu's modules with the previous/next keys. Each press moves a pending
 * selection and restarts a timer; only when the timer runs out is the module opened. Stepping back
 * to the open module cancels the switch.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

public sealed partial class MetaNavigator
{
    /// <summary>
    /// Seconds between the last key press and the opening of the module, so that a player who steps quickly opens only
    /// the last one.
    /// </summary>
    public const float QUICK_SWITCH_DELAY = 0.5f;

    readonly ReactiveProperty<ModuleName?> _quickSwitchModule = new();
    readonly ReactiveEvent<bool> _quickSwitchProcess = new();
    readonly SerialDisposable _switchTimer = new();

    public IReadOnlyReactiveProperty<ModuleName?> QuickSwitchModule => _quickSwitchModule;
    public IObservable<bool> QuickSwitchModuleProcess => _quickSwitchProcess;

    List<ModuleName> MainMenuModules => field ??= [.. mediator.Dispatch(new MainMenuQuery.GetMainMenuModules())];

    public void TrySwitchModuleUp() => StepThroughModules(-1);

    public void TrySwitchModuleDown() => StepThroughModules(1);

    void StepThroughModules(int step)
    {
        // Ignores the keys when no module is open or the open one isn't in the main menu.
        if (CurrentName is not { } current || !MainMenuModules.Contains(current))
            return;
        // Counts from the pending selection, if any, so quick presses add up. Adding the count
        // wraps the ends: of 5 modules, index 0 with step -1 gives (-1 + 5) % 5 = 4.
        var index = MainMenuModules.IndexOf(_quickSwitchModule.Value ?? current) + step;
        var target = MainMenuModules[(index + MainMenuModules.Count) % MainMenuModules.Count];
        if (target == current)
        {
            ResetQuickSwitch();
            return;
        }
        _quickSwitchModule.Value = target;
        _quickSwitchProcess.Raise(true);
        _switchTimer.Disposable = Streams.After(QUICK_SWITCH_DELAY).Subscribe(_ => ChangeModule(target));
    }

    void ResetQuickSwitch()
    {
        _quickSwitchModule.Value = null;
        _quickSwitchProcess.Raise(false);
        _switchTimer.Disposable = null;
    }
}
