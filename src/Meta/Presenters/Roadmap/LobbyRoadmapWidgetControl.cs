/*
 * Binds the lobby widget to its model: points, badge and rank follow streams, and a click switches
 * to the roadmap module. SetDependency must run before those callbacks do, since they use the
 * navigator and the badge strategy.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters.Roadmap;

/// <summary>Shows the player's rank and style points in the lobby, and opens the roadmap.</summary>
public sealed class LobbyRoadmapWidgetControl : BaseControl<LobbyRoadmapWidgetModel>
{
    IMetaNavigator _navigator = null!;
    INotificationBinderStrategy _badges = null!;

    public Button Button { get; set; } = null!;
    public ProgressBarControl Points { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;
    public RoadmapRankLabelControl Rank { get; set; } = null!;

    public void SetDependency(IMetaNavigator navigator, INotificationBinderStrategy badges)
    {
        _navigator = navigator;
        _badges = badges;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.ObserveStylePoints.Subscribe(ShowPoints));
        modelBindings.Add(Button.Clicked.Subscribe(_ => _navigator.ChangeModule(ModuleName.Roadmap)));
        modelBindings.Add(Model.Notification.Subscribe(badge => _badges.SetBinding(Badge, badge)));
        modelBindings.Add(Model.RankLabel.Subscribe(Rank.SetBinding));
    }

    void ShowPoints(int points)
    {
        // The range is read again for each new number of points, so the bar follows when the model
        // moves to another range. With a range of 100 to 300, 150 points give a value of 150
        // between those limits.
        var (min, max) = Model.GetRewardValue();
        // A maximum of 0 marks the end. The bar then gets min as both value and maximum, whatever
        // the points are.
        var isAtTheEnd = max == 0;
        Points.SetBinding(
            isAtTheEnd
                ? new ProgressBarPresentationModel(min, min, state: "Default")
                : new ProgressBarPresentationModel(points, max, min, "Default")
        );
    }
}
