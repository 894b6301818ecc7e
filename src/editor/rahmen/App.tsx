export function App() {
  return <h1>Velmo</h1>;
}
