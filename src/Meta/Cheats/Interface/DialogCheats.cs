/*
 * Opens dialogs on demand, so that they can be seen without the events that normally lead to them.
 * Most commands build the data of a dialog in Execute and put it in the shared dialog queue. The
 * network errors go through notifiers instead, and the offer goes through a trigger object whose
 * event the command raises. Fields marked as variables hold the input, which Execute reads when it
 * runs.
 */
using Pexa.Meta.Models.Loot;
using Pexa.Meta.Network;

namespace Pexa.Meta.Cheats;

/// <summary>
/// Error and ErrorCode compete, and the first match decides: "ban", then a code other than -1, then
/// the text. With Error "ban" and code 500 the ban is shown; with any other text and code 500 the
/// code is.
/// </summary>
[ExecutableCommand("Dialogs/ShowNetworkError")]
public sealed class ShowNetworkErrorCheat(
    ErrorAliasesConfig errors,
    IErrorNotifier<string> namedErrors,
    IErrorNotifier<int> errorCodes,
    IErrorNotifier<quibDTO.BanEventData> bans
) : ConsoleCommand
{
    const string Ban = "ban";
    /// <summary>
    /// Marks the code as not given. It is -1 rather than 0, so that 0 can still be sent as a code.
    /// </summary>
    const int NoCode = -1;

    [Variable("Error", Dropdown = nameof(GetErrorList))]
    public string Error = "";

    [Variable("Error code")]
    public int ErrorCode = NoCode;

    /// <summary>
    /// The ban isn't among the aliases, so it is added at the end of the list.
    /// </summary>
    public string[] GetErrorList() => [.. errors.Aliases.Keys, Ban];

    public override void Execute()
    {
        // The ban needs a notifier and data of its own, so it is sorted out before the text is
        // looked up as an alias. Text that isn't a known alias is passed on as it was typed.
        if (Error == Ban)
        {
            var ban = new quibDTO.BanEventData
            {
                Type = quibDTO.BanType.Support,
                Reason = "Test",
                MillisLeft = 100_000,
            };
            bans.CreateNotify(ban).Subscribe(_ => Log.Error("Ban click !"));
        }
        else if (ErrorCode == NoCode)
            namedErrors.CreateNotify(errors.Aliases.GetValueOrDefault(Error, Error)).Subscribe();
        else
            errorCodes.CreateNotify(ErrorCode).Subscribe();
    }
}

/// <summary>Shows the window that follows a match, with random progress of the daily quests.</summary>
[ExecutableCommand("Dialogs/ShowQuestProgressPopup")]
public sealed class ShowQuestProgressPopup(IDialogDataQueue dialogs, RewardWindowServices services) : ConsoleCommand
{
    public override void Execute()
    {
        var previous = new Dictionary<int, int>();
        var current = new Dictionary<int, int>();
        // The upper bound of Next is exclusive. For a target of 5, the previous value is 0 to 4
        // and the current one 4 or 5, so progress never runs backwards and about half of the
        // quests end up completed.
        foreach (var quest in services.State.State.QuestData.GetQuests(QuestType.DAILY_QUEST))
        {
            var target = services.Mediator.Dispatch(new QuestsQuery.GetQuestCondition(quest.Id));
            previous[quest.Id] = Random.Shared.Next(0, target);
            current[quest.Id] = Random.Shared.Next(target - 1, target + 1);
        }
        dialogs.Enqueue(new RewardsDialogData(services, previous, current));
    }
}

/// <summary>Shows the window for a completed chapter as a preview, without claiming the reward. The server would refuse
/// the claim, because the chapter isn't completed.</summary>
[ExecutableCommand("Story/ShowStoryChapterCompletePopup")]
public sealed class ShowStoryChapterCompletePopup(
    IDialogDataQueue dialogs,
    IMediator mediator,
    IRewardDataFactory rewards,
    IRewardCardModelFactory cards
) : ConsoleCommand
{
    public override void Execute() =>
        dialogs.Enqueue(new StoryChapterCompletedDialogData(1, mediator, rewards, cards) { IsPreview = true });
}

[ExecutableCommand("Dialogs/ShowWebViewDialog")]
public sealed class ShowWebViewPopupCheat(IDialogDataQueue dialogs) : ConsoleCommand
{
    [Variable("URL")]
    public string Url = "";

    public override void Execute()
    {
        if (!Uri.TryCreate(Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
            throw new CommandArgumentException("URL takes an address that begins with http:// or https://.");
        dialogs.Enqueue(new WebViewDialogData(Url));
    }
}

/// <summary>Shows the promotions that are due.</summary>
[ExecutableCommand("UI/Show Offer Dialog")]
public sealed class ShowOfferCommand(CheatOfferPopupTrigger trigger) : ConsoleCommand
{
    public override void Execute() => trigger.ShowOfferPopup();
}

/// <summary>
/// Turns a method call into the event that the base class takes as its trigger.
/// </summary>
public sealed class CheatOfferPopupTrigger(PromoPopupServices services) : PromoOfferPopupTrigger(services)
{
    /// <summary>
    /// Field initialisers run before the base constructor, so the event already exists if the base
    /// reads Trigger while it is being constructed.
    /// </summary>
    readonly ReactiveEvent<Unit> _asked = new();

    protected override IObservable<Unit> Trigger => _asked;

    public void ShowOfferPopup() => _asked.Raise(Unit.Default);
}
