using Kestro.UI.Base;
using Kestro.Utils;

namespace Pexa.Meta.PresentationModels;

public interface ITooltipTriggerListener : ITooltipTriggerListener<TooltipData>;

/// <summary>
/// Passes the events of the tooltip triggers on to the widget that shows tooltips. A trigger can't be clicked while its
/// own tooltip is open.
/// </summary>
public sealed class TooltipTriggerListener : ITooltipTriggerListener
{
    TooltipTriggerCommon<TooltipData>? _currentTrigger;

    public event Action<TooltipData, TooltipTriggerCommon<TooltipData>>? Activated;
    public event Action<TooltipTriggerCommon<TooltipData>>? Disabled;

    public void TriggerActivated(TooltipData data, TooltipTriggerCommon<TooltipData> trigger)
    {
        _currentTrigger?.IsClickable = true;
        Activated.InvokeSafe(data, trigger);
        _currentTrigger = trigger;
        trigger.IsClickable = false;
    }

    public void TriggerDisabled(TooltipTriggerCommon<TooltipData> trigger)
    {
        Disabled.InvokeSafe(trigger);
        trigger.IsClickable = true;
        if (_currentTrigger == trigger)
            _currentTrigger = null;
    }

    public void DisableCurrentTrigger()
    {
        if (_currentTrigger != null)
            TriggerDisabled(_currentTrigger);
    }
}
