using Kestro.Localization;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Creates a name plate for each player, and removes it when it wasn't updated in a frame.</summary>
public sealed class NickNameViewProvider : SceneBehaviour
{
    readonly Dictionary<uint, NickNameView> _views = [];
    ILocalizationProvider? _localization;
    SceneObject _template = null!;
    Engine.Rendering.Camera _camera = null!;

    public void Init(SceneObject template, Engine.Rendering.Camera camera)
    {
        _template = template;
        _camera = camera;
    }

    /// <summary>Sets the source of texts. Without it the plates keep the texts of their template.</summary>
    public void SetDependency(ILocalizationProvider localization) => _localization = localization;

    public NickNameView GetViewForPlayer(uint playerId)
    {
        if (_views.TryGetValue(playerId, out var view))
            return view;
        view = _template.Copy(Stage, Object).Get<NickNameView>()!;
        view.LookThrough(_camera);
        if (_localization != null)
            view.YouText.Text = _localization.Get("name_plate_you");
        return _views[playerId] = view;
    }

    public void RemoveUnUpdated(int frame)
    {
        foreach (var (playerId, view) in _views)
        {
            if (view.UpdateInThisFrame(frame))
                continue;
            view.Object.Destroy();
            _views.Remove(playerId);
        }
    }

    public void RemoveAll()
    {
        foreach (var view in _views.Values)
            view.Object.Destroy();
        _views.Clear();
    }
}
