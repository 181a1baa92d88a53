using Pexa.Meta.Models;
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters.Roadmap;

public sealed class RoadmapModulePresenter : ModulePresenter
{
    IRoadmapModuleModel _model = null!;

    public ButtonControl CollectAll { get; set; } = null!;
    public OrtellPathRoadmapControl Track { get; set; } = null!;
    public RoadmapRankLabelControl PlayerRank { get; set; } = null!;
    public ConnectedCollectionControl Bars { get; set; } = null!;
    public RoadmapBackgroundControl Grounds { get; set; } = null!;

    /// <summary>Distance between the left edge of a cell and its bar, as in the template.</summary>
    public float BarLeftOffset { get; set; }

    /// <summary>Distance between the right edge of a cell and its bar, as in the template.</summary>
    public float BarRightOffset { get; set; }

    public override ModuleName ModuleName => ModuleName.Roadmap;

    public void SetDependency(IRoadmapModuleModel model) => _model = model;

    protected override void OnModuleStart()
    {
        OnDestroyDisposables.Add(_model.ClaimAllRewardsButton.Subscribe(CollectAll.SetBindingAndSetActive));
        OnDestroyDisposables.Add(_model.OnRewardClaimed.Subscribe(_ => Track.OnSelectedClaimed()));
        PlayerRank.SetBinding(_model.RankLabel);
        LayoutPass.Rebuild(Object.GetOrAdd<RectTransform>());

        // The bars are bound before the track, since they must follow the jump with which the track opens.
        OnDestroyDisposables.Add(
            _model.ProgressBarsCollection(Bars.List.Spacing, BarLeftOffset, BarRightOffset).Subscribe(Bars.SetBinding)
        );
        Track.SetBinding(_model.RoadmapModel);
        Bars.SetScrollPosition(Track.List.ScrollPosition);
        Grounds.SetBinding(_model.BackgroundModel);
    }
}
