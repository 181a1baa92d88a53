using Engine.Scenes;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Keeps a plate for each player for as long as it is updated in every frame.</summary>
public sealed class NickNameViewProvider : SceneBehaviour
{
    readonly Dictionary<uint, NickNameView> _views = [];
    SceneObject _template = null!;
    Engine.Rendering.Camera _camera = null!;

    public void Init(SceneObject template, Engine.Rendering.Camera camera)
    {
        _template = template;
        _camera = camera;
    }

    public NickNameView GetViewForPlayer(uint playerId)
    {
        if (_views.TryGetValue(playerId, out var view))
            return view;
        view = _template.Copy(Stage, Object).Get<NickNameView>()!;
        view.LookThrough(_camera);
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
