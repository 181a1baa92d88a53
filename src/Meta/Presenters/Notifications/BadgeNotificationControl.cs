/*
 * Shows a mark with a count and an icon while the count is above zero. The mark is also hidden
 * when the control is disabled or unbound, so that it doesn't come back with old news.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>A badge that marks something with news.</summary>
public sealed class BadgeNotificationControl : BaseControl<BadgeNotificationModel>
{
    public PexaTextWrapper[] CountTexts { get; set; } = [];

    [States(typeof(BadgeNotificationIconType))]
    public StateSwitcher Switcher { get; set; } = null!;
    public SceneObject Mark { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        Mark.Active = Model.Count > 0;
        // Texts and icon keep their old values while the mark is hidden.
        if (!Mark.Active)
            return;
        foreach (var text in CountTexts)
            text.SetFixedString(Model.CountText);
        Switcher.SwitchState(Model.NotificationType);
    }

    protected override void OnDisabled()
    {
        // After this, only OnModelUpdate turns the mark on again.
        Mark.Active = false;
        base.OnDisabled();
    }

    protected override void OnUnbind() => Mark.Active = false;
}
