/*
 * Lists task states; Inactive is zero, so new tasks hold it.
 */
namespace Engine.Trees;

public enum TaskStatus
{
    Inactive,
    Failure,
    Success,
    Running,
}
