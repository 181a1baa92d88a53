/*
 * Waits for a platform that isn't mobile, then binds each set of hints to a left and a right list
 * until the view is destroyed. SetDependency must come before OnStart.
 */
using Pexa.Platform;

namespace Pexa.Meta.Presenters.Widgets;

/// <summary>The panel at the bottom that shows what the keys do. Phones don't have it.</summary>
public sealed class BottomPanelWidget : UIElementBase
{
    IBottomPanelWidgetPresentationModel _presentationModel = null!;
    IScreenUtils _utils = null!;

    public SceneObject Panel { get; set; } = null!;
    public CommonCollectionControl Left { get; set; } = null!;
    public CommonCollectionControl Right { get; set; } = null!;

    public void SetDependency(IBottomPanelWidgetPresentationModel presentationModel, IScreenUtils utils)
    {
        _presentationModel = presentationModel;
        _utils = utils;
    }

    /// <summary>
    /// Take(1) keeps this to one subscription to the buttons: after mobile, desktop, mobile, it
    /// starts at the second value and the third changes nothing.
    /// </summary>
    protected override void OnStart() =>
        OnDestroyDisposables.Add(
            _utils
                .Platform.Where(isMobile => !isMobile)
                .Take(1)
                .SelectMany(_ => _presentationModel.ObserveButtons)
                .Subscribe(Show)
        );

    void Show(BottomPanelContainer? hints)
    {
        Panel.Active = true;
        // Null hints bind two empty lists, which replace the hints shown before.
        Left.SetBinding(new CommonCollectionModel(hints?.Left ?? []));
        Right.SetBinding(new CommonCollectionModel(hints?.Right ?? []));
    }
}
