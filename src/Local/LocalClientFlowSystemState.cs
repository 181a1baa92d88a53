using Engine.Entities;
using Pexa.Common.LevelManagement;

namespace Pexa.Local;

public struct LocalClientFlowSystemState : IComponent
{
    /// <summary>The stage that the level was last loaded for.</summary>
    public int LastGameStage;
    public LevelName LevelName;
}
