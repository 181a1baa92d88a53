using Kestro.UI.Base;
using Kestro.Utils;

namespace Pexa.Meta.PresentationModels;

public interface ITooltipTriggerListener : ITooltipTriggerListener<TooltipData>;

/// <summary>Stands between the triggers and the widget that shows tooltips. The trigger whose tooltip is open takes no click.</summary>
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
