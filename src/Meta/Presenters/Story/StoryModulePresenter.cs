/*
 * Connects the story screen to its model: tasks, rewards, progress and pictures follow the model's
 * streams, and button, stick and device changes go back to it as calls. SetDependency has to run
 * before OnModuleStart, which subscribes to the streams, binds the keys and only then calls
 * OnOpen. The selection belongs to the model, and its AnyItemSelected stream decides when the keys
 * are listened to.
 */
using Pexa.Meta.Models;
using Pexa.Meta.Models.Navigators;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Story;

public sealed class StoryModulePresenter : ModulePresenter
{
    IStoryModuleModel _model = null!;
    IInputDeviceDetector _devices = null!;
    IVirtualPromptButtonFactory _keys = null!;

    public RecycleCollectionControl Tasks { get; set; } = null!;
    public Button EnterDojo { get; set; } = null!;
    public SceneObject Prize { get; set; } = null!;
    public CardHolder[] Slots { get; set; } = [];
    public ProgressBarControl Progress { get; set; } = null!;
    public LabelControl Chapter { get; set; } = null!;
    public ExtendedImage? Backdrop { get; set; }
    public ExtendedImage? Dojo { get; set; }

    /// <summary>Shown instead of the tasks when the story is over.</summary>
    public SceneObject TheEnd { get; set; } = null!;

    public override ModuleName ModuleName => ModuleName.Story;

    public void SetDependency(IStoryModuleModel model, IInputDeviceDetector devices, IVirtualPromptButtonFactory keys)
    {
        _model = model;
        _devices = devices;
        _keys = keys;
    }

    protected override void OnModuleStart()
    {
        OnDestroyDisposables.Add(_model.Tasks.Subscribe(ShowTasks));
        OnDestroyDisposables.Add(_model.ChapterRewards.Subscribe(ShowRewards));
        OnDestroyDisposables.Add(_model.Progress.Subscribe(Progress.SetBindingAndSetActive));
        OnDestroyDisposables.Add(_model.ChapterLabel.Subscribe(Chapter.SetBinding));
        OnDestroyDisposables.Add(EnterDojo.Clicked.Subscribe(_ => _model.EnterDojo()));
        OnDestroyDisposables.Add(_model.BackgroundPath.Subscribe(path => Backdrop?.LoadSpriteByPathOrDisable(path)));
        OnDestroyDisposables.Add(_model.DojoPath.Subscribe(path => Dojo?.LoadSpriteByPathOrDisable(path)));
        BindKeys();
        // Comes last, so that whatever the model sends while it opens reaches the subscriptions
        // made above.
        _model.OnOpen();
    }

    /// <summary>
    /// Null tasks mean that the story is over. The list and the end are switched together, so that
    /// only one of them shows.
    /// </summary>
    void ShowTasks(IRecycleCollectionPresentationModel<IPoolablePresentationModel>? tasks)
    {
        Tasks.SetBindingAndSetActive(tasks);
        TheEnd.Active = tasks == null;
    }

    void ShowRewards(ICommonCollectionControlModel<IPoolablePresentationModel>? rewards)
    {
        Prize.Active = rewards != null;
        // Null rewards become an empty list, so that Fill unbinds the slots and hides their
        // parents instead of leaving earlier rewards in them.
        Slots.Fill(rewards?.Items ?? []);
    }

    void BindKeys()
    {
        // The stream begins with the present device, so with a gamepad SelectFirst is called right
        // here, before OnOpen.
        OnDestroyDisposables.Add(_devices.CurrentDeviceType.Subscribe(FollowDevice));

        var collect = _keys.Create(
            UiKeyCommand.Continue,
            false,
            Object,
            new("collect", ShowBottomPanelHintType.Always),
            ClickSoundType.Common
        );
        // Each change of the selection makes Switch drop the former stream of clicks. Never takes
        // its place while nothing is selected, so the key cannot claim without a selection.
        OnDestroyDisposables.Add(
            _model
                .AnyItemSelected.Select(isSelected => isSelected ? collect.OnClick() : Observable.Never<Vector2>())
                .Switch()
                .Subscribe(_ => _model.ClickCurrentSelected())
        );

        // A keyboard uses these presses even without a selection, a gamepad only with one.
        // DistinctUntilChanged keeps the running subscription when the outcome stays the same, for
        // example when a player with a selected task changes from gamepad to keyboard.
        var stick = _keys.Create(
            UiKeyCommand.LeftStickAxis,
            true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        // With nothing to claim a gamepad's stick has no selection to move. It then moves the focus, to the other buttons.
        OnDestroyDisposables.Add(
            _model
                .AnyItemSelected.CombineLatest(
                    _devices.CurrentDeviceType,
                    (isSelected, device) => isSelected || !device.IsGamepad()
                )
                .DistinctUntilChanged()
                .Select(isUsed => isUsed ? stick.OnClickDirection() : Observable.Never<GridNavDirection>())
                .Switch()
                .Subscribe(_model.NavigateTo)
        );
    }

    /// <summary>
    /// A gamepad needs a selection to start from, and touch needs none. Other devices leave the
    /// selection as it is.
    /// </summary>
    void FollowDevice(InputDeviceType device)
    {
        if (device.IsGamepad())
            _model.SelectFirst();
        else if (device == InputDeviceType.Touch)
            _model.Unselect();
    }
}
