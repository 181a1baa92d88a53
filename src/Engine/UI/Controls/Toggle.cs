/*
 * Switches on a left click or submit, keeps at most one toggle of a group on, and animates the
 * result. A change goes from OnSubmit through IsOn to SetQuietly, which tells the group; the group
 * then turns off the toggle it held before. The visuals are not touched there: OnFrame moves the
 * spring towards 0 or 1 and applies it to Mark, Track and Knob.
 */
using System.Numerics;
using Engine.Hosting;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A switch that is on or off. It shows that by a mark that pops up, or by a knob that slides along a
/// track.</summary>
public class Toggle : Selectable, IPointerClick, ISubmit
{
    readonly ReactiveEvent<bool> changed = new();
    bool isOn;
    Spring shown;
    bool isNew = true;

    public bool IsOn
    {
        get => isOn;
        set
        {
            // The group's current toggle refuses to go off unless AllowsNone is set. The group
            // itself switches it off through TurnOff, which skips this check.
            if (Group is { } group && !value && isOn && !group.AllowsNone && group.On == this)
                return;
            SetQuietly(value);
        }
    }

    public ToggleGroup? Group { get; set; }
    public RectTransform? Mark { get; set; }
    public RectTransform? Knob { get; set; }
    public Box? Track { get; set; }
    public Color OnColor { get; set; } = Color.Hex("#35d07f");
    public Color OffColor { get; set; } = Color.Hex("#5a5f9e");

    public IObservable<bool> Changed => changed;

    void SetQuietly(bool value)
    {
        if (isOn == value)
            return;
        isOn = value;
        // The group comes before the event, so the toggle that gives way raises its Changed first.
        if (isOn)
            Group?.TurnOn(this);
        changed.Raise(isOn);
    }

    internal void TurnOff() => SetQuietly(false);

    protected internal override void OnStart()
    {
        // If IsOn was set before Group, the group has not heard of it yet.
        if (isOn)
            Group?.TurnOn(this);
    }

    public void OnPointerClick(PointerData pointer)
    {
        if (pointer.Button == Input.MouseButton.Left)
            OnSubmit();
    }

    public void OnSubmit()
    {
        if (IsInteractable)
            IsOn = !IsOn;
    }

    protected internal override void OnFrame(in FrameTime time)
    {
        base.OnFrame(time);
        // The first frame, also that of a copy, takes the state over without animating.
        if (isNew)
        {
            shown.Value = isOn ? 1 : 0;
            isNew = false;
        }
        else if (!shown.Advance(isOn ? 1 : 0, time.UnscaledDelta, 380, 20))
            return;
        // A negative spring value would mirror the mark, so its scale stops at 0.
        if (Mark != null)
            Mark.Scale = new Vector3(new Vector2(MathF.Max(0, shown.Value)), 1);
        if (Track != null)
            Track.Color = Color.Lerp(OffColor, OnColor, Math.Clamp(shown.Value, 0, 1));
        if (Knob == null)
            return;
        Knob.AnchorMin = new Vector2(shown.Value, Knob.AnchorMin.Y);
        Knob.AnchorMax = new Vector2(shown.Value, Knob.AnchorMax.Y);
        // The pivot moves with the anchors, so the knob's left edge meets the track's left end at
        // 0 and its right edge the right end at 1, if it has no offset.
        Knob.Pivot = new Vector2(shown.Value, 0.5f);
    }

    protected internal override void OnCopied() => isNew = true;
}

/// <summary>A group of toggles of which only one is on.</summary>
public sealed class ToggleGroup : SceneBehaviour
{
    public bool AllowsNone { get; set; }
    public Toggle? On { get; private set; }

    internal void TurnOn(Toggle toggle)
    {
        if (On == toggle)
            return;
        var before = On;
        // On changes first, so handlers that run during TurnOff already find the new toggle here.
        On = toggle;
        before?.TurnOff();
    }
}
