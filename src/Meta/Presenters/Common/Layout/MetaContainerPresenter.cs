/*
 * Switches a view between a layout with the key hint panel and a fullscreen one, and adapts the
 * panel layout's side insets to the screen. A new aspect ratio goes through Fit, which writes the
 * insets and then switches the state; a change of platform only switches the state. Both
 * subscriptions last from OnStart until the object is destroyed.
 */
using Pexa.Platform;

namespace Pexa.Meta.Presenters.Common;

/// <summary>Insets of a view's objects for one aspect ratio of the screen.</summary>
public sealed class StretchContainer : IOwnedData
{
    public float AspectRatio { get; set; }
    public ObjectContainer[] ObjectSettings { get; set; } = [];
}

public sealed class ObjectContainer : IOwnedData
{
    public float Left { get; set; }
    public float Right { get; set; }
    public SceneObject Target { get; set; } = null!;
}

/// <summary>Leaves room for the panel of key hints, unless the game is played by touch.</summary>
public sealed class MetaContainerPresenter : UIElementBase
{
    const string PANEL_STATE = "HintPanel",
        FULLSCREEN_STATE = "Fullscreen";

    IScreenUtils _screenUtils = null!;

    public RectTransformSizeStatesComponent Component { get; set; } = null!;
    public StretchContainer[] StretchContainers { get; set; } = [];

    [States(PANEL_STATE, FULLSCREEN_STATE)]
    public StateSwitcher Switcher { get; set; } = null!;

    public void SetDependency(IScreenUtils screenUtils) => _screenUtils = screenUtils;

    protected override void OnStart()
    {
        OnDestroyDisposables.Add(_screenUtils.AspectRatio.Subscribe(Fit));
        OnDestroyDisposables.Add(_screenUtils.Platform.Subscribe(UpdateState));
    }

    void Fit(float aspectRatio)
    {
        // Ratios are compared with a tolerance: 1.78 matches 16:9, as 1.7778 is only 0.0022 away.
        // Without a match the insets stay as they are.
        if (
            Array.Find(StretchContainers, container => MathF.Abs(container.AspectRatio - aspectRatio) < 0.01f)
            is not { } stretch
        )
            return;
        foreach (var holder in Component.States)
        {
            var insets = Array.Find(stretch.ObjectSettings, item => item.Target == holder.TargetSceneObject);
            // Objects without insets for this ratio, or without a panel state, are left alone.
            if (insets == null || !holder.Has(PANEL_STATE))
                continue;
            var size = holder.GetValue(PANEL_STATE);
            size.left = insets.Left;
            size.right = insets.Right;
        }
        // Comes after the loop, so that the switch happens with the new insets in place.
        UpdateState(_screenUtils.Platform.Value);
    }

    void UpdateState(bool isMobile) => Switcher.SwitchState(isMobile ? FULLSCREEN_STATE : PANEL_STATE);
}
