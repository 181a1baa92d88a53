/*
 * Feeds a quest strip from a model with fixed progress, so that no real quests are needed. Week
 * overrides what the strip asks for: counts, progress bar and the collection of presents, all
 * derived from the constants and the list of presents. It is created in SetDependency, which
 * therefore has to run before OnStart binds it.
 */
using Kestro.Mediator;
using Pexa.Meta.Presenters.Quests;
using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Gallery;

/// <summary>
/// Shows weekly quests of which half are done: two presents can be claimed, the others show what they contain.
/// </summary>
sealed class QuestStripSample : UIElementBase
{
    Week _week = null!;

    public QuestProgressControl Strip { get; set; } = null!;

    public void SetDependency(IMediator mediator, IItemSizeProvider sizes, ICurrencyAnimationClaimModel claims) =>
        _week = new Week(mediator, sizes, claims);

    protected override void OnStart() => Strip.SetBinding(_week);

    /// <summary>
    /// The base class gets the state of an empty player, since the overrides here read nothing from
    /// it.
    /// </summary>
    sealed class Week(IMediator mediator, IItemSizeProvider sizes, ICurrencyAnimationClaimModel claims)
        : BaseQuestProgressModel(new PlayerState(PlayerConverter.Convert(new pexaDTO.Player())), mediator, sizes, 880)
    {
        const int QuestsPerPresent = 4;
        const int Done = 10;
        static readonly string[] Presents = ["gold", "style", "gacha1", "ruby", "token"];

        public override string State() => nameof(QuestMilestoneType.Weekly);

        public override float GetPadding() => 168;

        public override int GetElementsCount() => Presents.Length;

        public override IObservable<LabelModel> ProgressCount() => Observable.Return(new LabelModel(Done));

        /// <summary>
        /// Five presents at four quests each make 20, so the bar stands at 10 of 20. Adding a
        /// present lengthens the bar by itself.
        /// </summary>
        public override IObservable<IProgressBarPresentationModel> ProgressBar() =>
            Observable.Return(new ProgressBarPresentationModel(Done, Presents.Length * QuestsPerPresent));

        public override IObservable<CommonCollectionModel> Collection() =>
            Observable.Return(new CommonCollectionModel(Presents.Select(Milestone)));

        QuestMilestoneModel Milestone(string present, int index)
        {
            // The goals are 4, 8, 12, 16 and 20. With 10 quests done the first two are available
            // and the other three are not, and only the last is marked as final.
            var goal = (index + 1) * QuestsPerPresent;
            var content = new CommonCollectionModel([new FlyableImageModel(0, $"currencies/{present}", claims)]);
            var milestone = new QuestMilestoneModel(
                goal <= Done ? QuestMilestoneState.WeeklyAvailable : QuestMilestoneState.WeeklyUnavailable,
                QuestMilestoneType.Weekly,
                new LabelModel(goal),
                new QuestMilestoneTooltipData(content, LabelModel.Literal($"For {goal} quests")),
                isFinal: index == Presents.Length - 1
            );
            // A click changes this milestone alone; the count and the bar come from constants and
            // stay as they are.
            milestone.OnClick.Subscribe(_ => milestone.ToClaimState());
            return milestone;
        }
    }
}
