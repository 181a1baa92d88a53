namespace Kestro.UI.StateSwitcher;

/// <summary>A short way to describe which objects are visible in which state: a state shows its own objects and hides
/// those of the others.</summary>
public sealed class ShowStates : StatesComponent
{
    public sealed class State : IOwnedData
    {
        public string Name { get; set; } = "";
        public SceneObject[] Shows { get; set; } = [];
    }

    public State[] States { get; set; } = [];
    public override IEnumerable<string> Names => States.Select(state => state.Name);

    public override bool Apply(string stateName)
    {
        foreach (var state in States)
            if (state.Name == stateName)
            {
                Show(state);
                return true;
            }
        return false;
    }

    void Show(State wanted)
    {
        foreach (var state in States)
        foreach (var obj in state.Shows)
            obj.Active = Array.IndexOf(wanted.Shows, obj) >= 0;
    }
}
